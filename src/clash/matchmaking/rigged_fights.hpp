#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "engine/core/asset.hpp"
#include "engine/core/node.hpp"
#include "match_data.hpp"

struct ClashRiggedFightConfig;

namespace SFL {

// The opponent of a scripted fight.
struct RiggedEnemyTemplate {
    TextId NameLocalizationKey;
    TextId IntroductionLocalizationKey;
    std::string Portrait;  // id of the portrait
    int Level = 10;
    DESCRIBE(RiggedEnemyTemplate, (NameLocalizationKey, IntroductionLocalizationKey, Portrait, Level))
};

struct RiggedFightTemplate {
    RiggedFightType Type = RiggedFightType::Unset;
    RiggedEnemyTemplate EnemyTemplate;
    DESCRIBE(RiggedFightTemplate, (Type, EnemyTemplate))
};

// The opponents of all scripted fights.
struct RiggedFightTemplates : engine::Asset {
    std::vector<RiggedFightTemplate> Template;
    DESCRIBE(RiggedFightTemplates, (Template))
};

// Creates the matches that need no server: lessons, and fights for enemy towns.
class RiggedFightService {
public:
    RiggedFightService(const RiggedFightTemplates& templates, const ConfigService& config, const Localizer& texts,
                       const PictureKeys& pictures)
        : _templates(templates), _config(config), _texts(texts), _pictures(pictures) {}

    const RiggedEnemyTemplate& GetEnemyTemplateOfFightType(RiggedFightType type) const;

    // Creates the match for the RiggedFightType in the parameters. It also writes the other parameters and the AI's
    // settings. If the configuration or the opponent is missing, it throws and writes nothing.
    Clashes::Matchmaking::MatchData CreateRiggedMatchData(Communication::GlobalFightParameters& parameters,
                                                          const MilitaryDeckData& defaultAttackerDeck,
                                                          Clashes::RiggedAISettings& riggedAISettings) const;

private:
    void writeParameters(const ClashRiggedFightConfig& fight, Communication::GlobalFightParameters& parameters) const;

    const RiggedFightTemplates& _templates;
    const ConfigService& _config;
    const Localizer& _texts;
    const PictureKeys& _pictures;
};

// Binds the RiggedFightService in a test scene that runs without the base scene.
class RiggedFightCreationInstaller : public engine::Installer {
    void Install(engine::Container& context) override;

    engine::Ref<RiggedFightTemplates> _templates;
    DESCRIBE(RiggedFightCreationInstaller, (_templates))
};

}
