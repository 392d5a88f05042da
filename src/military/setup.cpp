#include "setup.hpp"

#include "chest_screen/setup.hpp"
#include "chests/chest_data.hpp"
#include "chests/chest_reminders.hpp"
#include "chests/fight_reward_database.hpp"
#include "engine/design/register.hpp"
#include "league/league_design_settings.hpp"
#include "potion/setup.hpp"
#include "screen/setup.hpp"
#include "services/setup.hpp"
#include "services/unit_upgrade_sound.hpp"
#include "troops/setup.hpp"

using SFL::Clashes::FightRewardDatabase;
using SFL::Settings::LeagueDesignSettings;

void military::Register(engine::Design& design) {
    services::Register(design);
    screen::Register(design);
    troops::Register(design);
    chest_screen::Register(design);
    potion::Register(design);
    design.Register<FightRewardDatabase, LeagueDesignSettings, SFL::Inventory::ChestReminders>();
}

void military::Bind(engine::Container& base) {
    services::Bind(base);
    base.Single<UnitUpgradeSound>();
    base.Asset<FightRewardDatabase>("FightRewardDatabase");
    base.Asset<LeagueDesignSettings>("LeagueDesignSettings");
}
