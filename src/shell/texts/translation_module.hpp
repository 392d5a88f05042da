#pragma once
#include "engine/core/container.hpp"

class ConfigRepository;
class Localizer;
class QuillopBackend;

// Fetches the texts of the newest configuration, so that a wording can be mended without a new game. If the content
// service cannot be reached, the game goes on with the texts that it has.
class TranslationModule : public engine::Hooks {
public:
    TranslationModule(Localizer& localizer, ConfigRepository& configs, QuillopBackend& content);

private:
    void download();

    Localizer& _localizer;
    const ConfigRepository& _configs;
    QuillopBackend& _content;
    engine::Subscription _otherVersion, _otherLanguage;
};
