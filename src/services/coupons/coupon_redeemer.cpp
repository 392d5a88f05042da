/*
 * Gives the player the goods of a redeemed coupon and opens the support page when he wants to
 * report an error. Initialize sets up the coupon module and subscribes to its two events. A
 * package goes through RedeemCouponPackage, which grants the goods one by one, replaces the
 * package's contents with what was really given and then saves the game. OpenTicket works apart
 * from this and only builds an address from the settings and the device.
 */
#include "coupon_redeemer.hpp"

#include <cmath>

#include "backend/crypto_helper.hpp"
#include "backend/save/data_save_handler.hpp"
#include "economy/wallets.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/encoding.hpp"
#include "foundation/language_helper.hpp"
#include "foundation/quillop_config.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/rewards.hpp"

using Quillop::Modules::CouponPackage;

void CouponRedeemer::Initialize() {
    // The last argument lets the window offer a report after an "error" answer; pressing that
    // button leads to OpenTicket through the second subscription.
    _module.SetCouponModule(_config.couponSalt, _config.gameId, true);
    _modules.RegisterModule(_module);
    _packages = _module.CouponRedeemable.Subscribe({this, &CouponRedeemer::RedeemCouponPackage});
    _tickets = _module.OnTicketRequested.Subscribe({this, &CouponRedeemer::OpenTicket});
}

void CouponRedeemer::RedeemCouponPackage(CouponPackage& package) {
    CouponPackage received;
    for (const auto& [goods, amount] : package) {
        const CouponPackage granted = grant(goods, amount);
        if (granted.empty()) engine::LogWarning("Not Redeeming " + goods);
        for (const auto& [kind, count] : granted) {
            // Several goods may turn into diamonds, so equal kinds are added up: 5 and 10 diamonds
            // become one entry of 15.
            const auto same = std::ranges::find(received, kind, &CouponPackage::value_type::first);
            if (same != received.end()) same->second += count;
            else received.emplace_back(kind, count);
        }
    }
    package = received;
    _saves.Save(DataSaveHandler::Shown::No);
}

// Returns what the player has got: the goods, diamonds for those that he has no use for, or nothing.
CouponPackage CouponRedeemer::grant(const std::string& goods, double amount) {
    constexpr double maxAmount = 1e9;
    constexpr double maxPieces = 1000;  // limit for goods that are created one by one
    constexpr double maxPremiumSeconds = std::numeric_limits<std::int32_t>::max();
    constexpr double secondsOfDay = 24 * 60 * 60;
    // Written as a negated range so that NaN, for which both comparisons are false, is refused
    // too.
    if (!(amount >= 0 && amount <= maxAmount)) return {};

    // Claims what is due for the reward, which may differ from what was asked. Entries of the same
    // kind are reported under the coupon's name, divided by unit; others are reported as diamonds.
    const auto claim = [&](RewardType kind, double value, double unit = 1) {
        const RewardConfig due = _rewards.Due({.rewards = {{kind, value}}});
        _rewards.ClaimReward(due);
        CouponPackage granted;
        for (const auto& [dueKind, dueValue] : due.rewards)
            if (dueKind == kind) granted.emplace_back(goods, dueValue / unit);
            else granted.emplace_back(engine::NameOf(CouponGoods::HardCurrency), dueValue);
        return granted;
    };
    const auto is = [&](CouponGoods kind) { return goods == engine::NameOf(kind); };
    // Three days become 259200 seconds, and claim divides by 86400 to report 3 again. The cap lies
    // at about 24855 days.
    const double premiumSeconds = std::min(std::trunc(amount * secondsOfDay), maxPremiumSeconds);
    if (is(CouponGoods::Premium)) return claim(RewardType::PremiumTime, premiumSeconds, secondsOfDay);
    if (is(CouponGoods::BuildingMaterial)) return claim(RewardType::BuildingMaterial, amount);
    // More than 1000 pieces match no branch here or below, so the result is empty and the caller
    // logs a warning.
    if (is(CouponGoods::Blueprint) && amount <= maxPieces) return claim(RewardType::ProducerCardFragment, amount);
    if (is(CouponGoods::HardCurrency)) _diamonds.AddHardCurrency(amount);
    else if (is(CouponGoods::DailyBonusCard) && amount <= maxPieces)
        _dailyCards.AddBoughtDailyBonusCardDatas(int(std::nearbyint(amount)));
    else return {};
    return {{goods, amount}};
}

void CouponRedeemer::OpenTicket() {
    const std::string language = LanguageHelper::GetLanguageCode(_device.Language);
    const std::string user = std::to_string(QuillopConfig::UserID(_device));
    const std::string game = std::to_string(_config.gameId);
    const std::string server = "1";
    // Covers the secret and the four values in this order, which differs from their order in the
    // address. The details below are not part of it, so empty ones can be left out without
    // changing the hash.
    const std::string hash = CryptoHelper::CreateMD5(_config.supportSecret + language + user + game + server);
    std::string link = _config.supportUrl + Format("/index.php?lang={0}&game={1}&server={2}&user={3}&hash={4}",
                                                   language, game, server, user, hash);
    const std::pair<const char*, std::string> details[] = {{"&isApp=", _device.IsMobile() ? "1" : ""},
                                                           {"&devicetype=", _device.Type},
                                                           {"&osversion=", _device.System},
                                                           {"&clientversion=", _device.GameVersion},
                                                           {"&userlevel=", "0"}};
    for (const auto& [name, value] : details)
        if (!value.empty()) link += name + engine::EscapeForUrl(value);
    _device.Open(link);
}

void CouponRedeemButton::Construct(Quillop::Modules::CouponModule& module) {
    _module = &module;
    Keep(module.OnCloseCouponWindow.Subscribe([] { engine::LogInfo("Closed Window - Show rewards"); }));
}
