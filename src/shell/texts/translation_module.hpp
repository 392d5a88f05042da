#pragma once
#include "engine/core/container.hpp"
#include "foundation/module_manager.hpp"
#include "foundation/quillop_backend.hpp"

class ConfigRepository;
class Localizer;

// Downloads the texts of the newest configuration, so that texts can be corrected without a new version of the game. If
// that fails, the game continues with the texts that it has.
class TranslationModule : public engine::Object, public engine::Hooks, public IModule {
public:
    TranslationModule(Localizer& localizer, ConfigRepository& configs, engine::HttpClient& http,
                      const QuillopConfig& settings, const engine::DeviceInfo& device, ModuleManager& modules);

private:
    void download();
    // If the service lacks the language, downloads the fallback language.
    void downloadLanguage(const std::string& language);

    Localizer& _localizer;
    const ConfigRepository& _configs;
    // A client of its own, because the loader of the configuration stops all requests of the shared one when it has
    // finished.
    QuillopBackend _content;
    engine::Subscription _otherVersion, _otherLanguage;
};
