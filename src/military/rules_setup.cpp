#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/time_sync_service.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "chests/chest_inventory.hpp"
#include "chests/experience_bonus.hpp"
#include "conditions/military_conditions.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "league/league_data_handler.hpp"
#include "league/league_service.hpp"
#include "records/military_data.hpp"
#include "services/battle_experience.hpp"
#include "services/deck_components.hpp"
#include "services/decks.hpp"
#include "services/military_service.hpp"
#include "services/slot_upgrades.hpp"
#include "services/upgrade_manager.hpp"
#include "setup.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/rewards.hpp"

void RegisterMilitaryRules(engine::Design& design) {
    design.Register<AttackerSlotFilledCondition, DefenderSlotFilledCondition, UnitLevelReachedCondition,
                    UnitUnlockedCondition, ChestCollectedCondition, ChestInSlotWithIDHasStateCondition,
                    ChestIsInSlotWithIDCondition, MatchMakingActiveCondition>();
    design.Register<OffenseDeckInstaller, DefenseDeckInstaller, MilitaryDeckBackendSaver,
                    SFL::League::LeagueDataHandler>();
}

void BindMilitaryRules(engine::Container& context) {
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
