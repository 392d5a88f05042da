/*
 * Works out what a package is worth and credits it to the wallet, the cards, premium time and the
 * VIP points. Grant takes no payment and does not check whether a package was granted before; that
 * is up to its caller.
 */
#include "packages.hpp"

#include "daily_bonus.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/shop_sections.hpp"
#include "membership.hpp"
#include "spare_rewards.hpp"

int PackageService::VIPValueOf(PaymentPackage package) const {
    const std::string product = ProductIdOf(package);
    // The lookup is made only for a listed product, so an unlisted package counts 0 points.
    const bool isKnown = Section<VIPConfig>(_config).vIPPointsForPackages.contains(product);
    return isKnown ? _config.VIPPointsForPackages(product) : 0;
}

double PackageService::DiamondsOf(PaymentPackage package) const {
    const PaymentItem& item = _catalogue.ItemOf(package);
    return item.Diamonds + _spares.DiamondsInsteadOf(item);
}

// Values that a faulty configuration may lack are read first, so that an error cannot leave a package half granted.
void PackageService::Grant(PaymentPackage package) {
    const PaymentItem& item = _catalogue.ItemOf(package);
    const int points = VIPValueOf(package);
    // This must be read before premium is granted below: the spare diamonds depend on whether the
    // player already had it for ever.
    const double diamonds = DiamondsOf(package);
    _cards.AddBoughtDailyBonusCardDatas(item.DailyBonusCards);

    _diamonds.AddHardCurrency(diamonds);
    if (item.IsPremiumForever) _premium.GrantForever();
    else _premium.GrantBonus(engine::TimeSpan::FromDays(item.PremiumDays).TotalSeconds());
    // A package without premium days passes 0 seconds above, which GrantBonus ignores.
    _vip.AddPoints(points);
}
