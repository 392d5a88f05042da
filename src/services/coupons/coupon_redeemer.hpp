#pragma once
#include "coupon_module.hpp"

namespace engine {
class DeviceInfo;
}
class DailyBonusService;
class DataSaveHandler;
class HardCurrencyService;
class RewardService;

// What a coupon can bring. The publisher's service sends these names.
BOOST_DEFINE_ENUM_CLASS(CouponGoods, HardCurrency, BuildingMaterial, Premium, Blueprint, DailyBonusCard)

// Sets up the coupon module, grants the goods of a valid code, and saves the game. If the player reports an error, it
// opens the support's page.
class CouponRedeemer : public engine::Hooks {
public:
    CouponRedeemer(Quillop::Modules::CouponModule& module, ModuleManager& modules, const QuillopConfig& config,
                   const engine::DeviceInfo& device, DataSaveHandler& saves, HardCurrencyService& diamonds,
                   RewardService& rewards, DailyBonusService& dailyCards)
        : _module(module),
          _modules(modules),
          _config(config),
          _device(device),
          _saves(saves),
          _diamonds(diamonds),
          _rewards(rewards),
          _dailyCards(dailyCards) {}

    void RedeemCouponPackage(Quillop::Modules::CouponPackage& package);  // leaves in it what the player has got
    void OpenTicket();

private:
    void Initialize() override;
    void Dispose() override { _modules.UnregisterModule<Quillop::Modules::CouponModule>(); }
    Quillop::Modules::CouponPackage grant(const std::string& goods, double amount);

    Quillop::Modules::CouponModule& _module;
    ModuleManager& _modules;
    const QuillopConfig& _config;
    const engine::DeviceInfo& _device;
    DataSaveHandler& _saves;
    HardCurrencyService& _diamonds;
    RewardService& _rewards;
    DailyBonusService& _dailyCards;
    engine::Subscription _packages, _tickets;
};

// A button that opens the coupon window.
class CouponRedeemButton : public engine::Component {
public:
    void Construct(Quillop::Modules::CouponModule& module);
    void OnClicked() { _module->OpenCouponInputWindow(); }

private:
    Quillop::Modules::CouponModule* _module = nullptr;
    DESCRIBE(CouponRedeemButton, (OnClicked))
};
