#include "setup.hpp"

#include "chests/fight_reward_database.hpp"
#include "engine/design/register.hpp"
#include "foundation/messaging_service.hpp"
#include "league/league_design_settings.hpp"
#include "shell/sound_service.hpp"

using SFL::Clashes::FightRewardDatabase;
using SFL::Settings::LeagueDesignSettings;

namespace {

// Plays the fanfare of a card's new level, wherever it was bought.
class UnitUpgradeSound : public engine::Hooks {
public:
    UnitUpgradeSound(MessagingService& messages, ISoundService& sounds, const SoundDatabase& clips)
        : _upgrades(messages.Subscribe(MilitaryEvents::UNIT_UPGRADED,
                                       [&] { sounds.PlayInstancedSound(clips.UnitUpgrade); })) {}

private:
    engine::Subscription _upgrades;
};

}

void RegisterMilitary(engine::Design& design) {
    RegisterMilitaryRules(design);
    RegisterMilitaryScreen(design);
    RegisterTroops(design);
    RegisterChestScreen(design);
    RegisterPotionViews(design);
    design.Register<FightRewardDatabase, LeagueDesignSettings>();
}

void BindMilitary(engine::Container& base) {
    BindMilitaryRules(base);
    base.Single<UnitUpgradeSound>();

    struct MilitaryAssets : engine::Assets {};
    MilitaryAssets assets{base.Get<engine::Design>().CopyAssets({"FightRewardDatabase", "LeagueDesignSettings"})};
    base.Instance(dynamic_cast<FightRewardDatabase&>(*assets.at("FightRewardDatabase")));
    base.Instance(dynamic_cast<LeagueDesignSettings&>(*assets.at("LeagueDesignSettings")));
    base.Instance(std::move(assets));
}
