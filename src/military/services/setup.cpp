#include "setup.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/time_sync_service.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/chest_rewards.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/conditions/military_conditions.hpp"
#include "military/league/league_data_handler.hpp"
#include "military/league/league_service.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/deck_components.hpp"
#include "military/services/decks.hpp"
#include "military/services/military_service.hpp"
#include "military/services/slot_upgrades.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/rewards.hpp"
#include "shop/spare_rewards.hpp"

void military::services::Register(engine::Design& design) {
    design.Register<AttackerSlotFilledCondition, UnitLevelReachedCondition, UnitUnlockedCondition,
                    ChestInSlotWithIDHasStateCondition, ChestIsInSlotWithIDCondition, MatchMakingActiveCondition>();
    design.RegisterForDevelopment<ChestCollectedCondition, DefenderSlotFilledCondition, DefenseDeckInstaller>();
    design.Register<OffenseDeckInstaller, MilitaryDeckBackendSaver, SFL::League::LeagueDataHandler>();
}

void military::services::Bind(engine::Container& context) {
    using namespace SFL::ExperienceBonus;
    using namespace SFL::Inventory;
    using namespace SFL::League;

    BindAll<MilitaryDataRepository, MilitaryCollectionDataRepository, DefenseDeckDataRepository>(context);
    BindAll<ClashInventoryRepository, ExperienceBonusDataRepository, DefenseReportStatus>(context);
    MilitaryData& profile = context.Get<MilitaryDataRepository>().Data();
    context.Instance(profile);
    context.Instance(profile.LeagueData);
    context.Instance(context.Get<MilitaryCollectionDataRepository>().Data());
    context.Instance(context.Get<ClashInventoryRepository>().Data());

    context.Single<BattleExperienceService, IBattleExperienceService>();
    BindAll<MilitaryService, CardUnlockHandler, MilitaryDecks, UnitMaxUpgradeValuesService>(context);
    BindAll<UpgradeManager, SlotUpgradeService, LeagueService, LeagueDataUpdater>(context);
    context.Single<ExperienceBonusService, IExperienceBonusService>();
    context.Single<ClashInventoryService, IClashInventoryService>();
    BindAll<ChestRewardService, ClashInventoryChecker>(context);
}
