#include "setup.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "catalogue.hpp"
#include "daily_bonus.hpp"
#include "daily_bonus_reminder.hpp"
#include "diamond_costs_button.hpp"
#include "economy/blueprints.hpp"
#include "economy/level_up_bonus.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/quillop_config.hpp"
#include "inventory.hpp"
#include "membership.hpp"
#include "packages.hpp"
#include "payment_module.hpp"
#include "power_ups.hpp"
#include "reward_templates.hpp"
#include "reward_views/setup.hpp"
#include "rewards.hpp"
#include "screens/setup.hpp"
#include "shop.hpp"
#include "spare_rewards.hpp"
#include "unlocked_data.hpp"

void shop::Bind(engine::Container& context) {
    context.Asset<ShopCatalogue>("ShopCatalogue");
    UserData& user = context.Get<UserData>();
    context.Instance(user.Member<VIP>("VIP"));
    context.Instance(user.Member<PremiumTime>("PremiumTime"));
    context.Instance(user.Member<PurchasesData>("Purchases"));
    context.Instance(user.Member<OwedRewards>("OwedRewards"));

    BindAll<VIPService, PremiumTimeService, ManagerUseDatasRepository, DailyUseService>(context);
    BindAll<InventoryDataRepository, InventoryService, PowerUpService, BuyProducerUpgradeService>(context);
    BindAll<UnlockedDataRepository, UnlockedDataService, SpareRewardService>(context);
    BindAll<DailyBonusDataRepository, DailyBonusCheats, DailyBonusService, DailyBonusClaimService>(context);
    BindAll<PackageService, RewardForwarder, RewardClaimedSignal, RewardService>(context);
    BindAll<PaymentModule, Shop, NotEnoughDiamondsSignal>(context);
}

void shop::Register(engine::Design& design) {
    reward_views::Register(design);
    screens::Register(design);
    design.Register<ShopCatalogue, RewardTemplates, DiamondPrice, DiamondCostsButton, TrackingID, DailyBonusReminder>();
}

engine::Names shop::Check(const engine::Design& design) try {
    engine::Assets copies;
    const auto& looks = dynamic_cast<RewardTemplates&>(design.CopyAsset("RewardTemplates", copies));
    engine::Names mistakes;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<RewardType>>([&](auto kind) {
        const RewardTemplate* look = looks.GetTemplateOf(kind.value);
        if (kind.value != RewardType::Unset && (!look || look->RewardImage.Name.empty()))
            mistakes.push_back(std::string("RewardTemplates: ") + kind.name +
                               " has no RewardImage; name a sprite there");
    });
    return mistakes;
} catch (const std::exception& error) {
    return {error.what()};
}
