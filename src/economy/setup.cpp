/*
 * Connects the economy to the rest of the game in three separate steps. Register makes the
 * template repositories and the reminders known to the design, Bind fills the container from which
 * the services are drawn, and Check compares the templates with the configuration. Bind puts the
 * records in place first, then the services, and creates the kingdom last.
 */
#include "setup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "blueprints.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_creation.hpp"
#include "kingdom_repository.hpp"
#include "level_up_bonus.hpp"
#include "managers.hpp"
#include "production.hpp"
#include "reminders.hpp"
#include "shell/sound_service.hpp"
#include "time_warps.hpp"
#include "timed_bonus.hpp"
#include "town_building.hpp"
#include "towns.hpp"
#include "wallets.hpp"

using namespace engine;

static void bindRecords(Container& context) {
    context.Asset<RegionTemplateRepository>("RegionTemplates");
    context.Asset<TownTemplateRepository>("TownTemplates");
    context.Asset<ProducerTemplateRepository>("ProducerTemplates");
    BindAll<TickData, ManagerCheats>(context);
    context.Single<KingdomDataRepository, IKingdom>();

    // Must stay a reference: with a copy, the services would change a kingdom that the repository
    // does not hold.
    KingdomData& kingdom = context.Get<KingdomDataRepository>().Data();
    context.Instance(kingdom);
    context.Instance(kingdom.UserData);
    context.Instance(kingdom.UserData.Member<SoundSettings>("SoundSettings"));
    // ProductionBonusService takes this record by reference and writes the uses and the expiry of
    // the bonus into it.
    context.Instance(kingdom.UserData.Member<ProductionBonus>("ProductionBonus"));
    context.Instance(kingdom.UserData.Member<BluePrintsData>("BluePrints"));
    context.Instance(kingdom.UserData.Member<LevelUpKeyDraws>("LevelUpKeyDraws"));
}

void economy::Register(Design& design) {
    design.Register<RegionTemplateRepository, TownTemplateRepository, ProducerTemplateRepository>();
    design.Register<EconomyReminders>();
}

void economy::Bind(Container& context) {
    bindRecords(context);
    BindAll<SoftCurrencyService, HardCurrencyService, BuildingMaterialService, CurrencyExchangeService>(context);
    BindAll<ProductionBonusService, BluePrintService, BluePrintDropService, ProducerBluePrintService>(context);
    BindAll<ProducerOutputCalculationService, ProducerUpgradeService, ProducerLevelService>(context);
    BindAll<TradeCalculationService, TownLevelService, TownService, TownBeginningService>(context);
    BindAll<RegionTownsService, LevelUpBonusService>(context);
    BindAll<WorkerManagerService, MaximizeEfficiencyService, TimeWarpService>(context);
    BindAll<OfflineTimeService, ProductionService, KingdomCreationService>(context);
    // Runs once everything above is bound, so that the creation service can draw on it.
    context.Get<KingdomCreationService>().Create();
}

// The try block covers the whole function: an exception from copying, or the std::bad_cast of an
// asset that has another type, becomes the only entry of the returned list.
Names economy::Check(const Design& design, const Config& config) try {
    // Declared outside the call, so that it outlasts the references passed to CheckTemplates.
    Assets copies;
    return CheckTemplates(dynamic_cast<RegionTemplateRepository&>(design.CopyAsset("RegionTemplates", copies)),
                          dynamic_cast<TownTemplateRepository&>(design.CopyAsset("TownTemplates", copies)),
                          dynamic_cast<ProducerTemplateRepository&>(design.CopyAsset("ProducerTemplates", copies)),
                          config);
} catch (const std::exception& error) {
    return {error.what()};
}
