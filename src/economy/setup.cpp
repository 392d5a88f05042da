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
#include "shell/sound_service.hpp"
#include "time_warps.hpp"
#include "timed_bonus.hpp"
#include "town_building.hpp"
#include "towns.hpp"
#include "wallets.hpp"

using namespace engine;

namespace {

// The copies that a context owns.
struct Templates {
    explicit Templates(const Design& design)
        : Copies(design.CopyAssets({"RegionTemplates", "TownTemplates", "ProducerTemplates"})) {}

    Assets Copies;
    RegionTemplateRepository& Regions = dynamic_cast<RegionTemplateRepository&>(*Copies.at("RegionTemplates"));
    TownTemplateRepository& Towns = dynamic_cast<TownTemplateRepository&>(*Copies.at("TownTemplates"));
    ProducerTemplateRepository& Producers = dynamic_cast<ProducerTemplateRepository&>(*Copies.at("ProducerTemplates"));
};

void bindRecords(Container& context) {
    BindAll<Templates, TickData, ManagerCheats>(context);
    context.Single<KingdomDataRepository, IKingdom>();
    const Templates& templates = context.Get<Templates>();
    context.Instance(templates.Regions);
    context.Instance(templates.Towns);
    context.Instance(templates.Producers);

    KingdomData& kingdom = context.Get<KingdomDataRepository>().Data();
    context.Instance(kingdom);
    context.Instance(kingdom.UserData);
    context.Instance(kingdom.UserData.Member<SoundSettings>("SoundSettings"));
    context.Instance(kingdom.UserData.Member<ProductionBonus>("ProductionBonus"));
    context.Instance(kingdom.UserData.Member<BluePrintsData>("BluePrints"));
    context.Instance(kingdom.UserData.Member<LevelUpKeyDraws>("LevelUpKeyDraws"));
}

}

void RegisterEconomy(Design& design) {
    design.Register<RegionTemplateRepository, TownTemplateRepository, ProducerTemplateRepository>();
}

void BindEconomy(Container& context) {
    bindRecords(context);
    BindAll<SoftCurrencyService, HardCurrencyService, BuildingMaterialService, CurrencyExchangeService>(context);
    BindAll<ProductionBonusService, BluePrintService, BluePrintDropService, ProducerBluePrintService>(context);
    BindAll<ProducerOutputCalculationService, ProducerUpgradeService, ProducerLevelService>(context);
    BindAll<TradeCalculationService, TownLevelService, TownService, TownBeginningService>(context);
    BindAll<RegionTownsService, LevelUpBonusService>(context);
    BindAll<WorkerManagerService, MaximizeEfficiencyService, TimeWarpService>(context);
    BindAll<OfflineTimeService, ProductionService, KingdomCreationService>(context);
    context.Get<KingdomCreationService>().Create();
}

Names CheckEconomy(const Design& design, const Config& config) try {
    const Templates templates(design);
    return CheckTemplates(templates.Regions, templates.Towns, templates.Producers, config);
} catch (const std::exception& error) {
    return {error.what()};
}
