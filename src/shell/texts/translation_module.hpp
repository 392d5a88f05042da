#pragma once
#include "engine/core/container.hpp"
#include "foundation/module_manager.hpp"
#include "foundation/quillop_backend.hpp"

class ConfigRepository;
class Localizer;

// Fetches the texts of the newest configuration, so that a wording can be mended without a new game. If the content
// service cannot be reached, the game goes on with the texts that it has.
class TranslationModule : public engine::Object, public engine::Hooks, public IModule {
public:
    TranslationModule(Localizer& localizer, ConfigRepository& configs, engine::HttpClient& http,
                      const QuillopConfig& settings, const engine::DeviceInfo& device, ModuleManager& modules);

private:
    void download();
    void downloadLanguage(const std::string& language);  // without it, the one that stands in for it

    Localizer& _localizer;
    const ConfigRepository& _configs;
    QuillopBackend _content;  // its own, for the loader stops all requests of the shared one when it has finished
    engine::Subscription _otherVersion, _otherLanguage;
};
