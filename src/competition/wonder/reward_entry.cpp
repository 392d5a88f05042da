/*
 * Shows one entry of a reward table as its ranks, a card for each package and one card for the
 * other rewards. The views watch the Config of the WonderRewardEntry and update when it points to
 * another entry. WonderRewardDetailEntryContainer arranges the cards and passes the reward on to
 * the bonus card, whose icons and texts watch that card's own RewardConfig in turn.
 */
#include "reward_entry.hpp"

#include "donor_ranking.hpp"
#include "shop/membership.hpp"
#include "shop/packages.hpp"
#include "shop/reward_templates.hpp"

void WonderRewardEntry::OnStart() {
    // The look follows the entry's position in the table, not the ranks that it covers.
    const auto& look = _settings->OfTableEntry(_rewardIndex);
    if (_background) (*_background)->Sprite = look.Frame;
    _header->Fill = look.Dark;
    for (int i = 0; i < std::ssize(_medals); ++i) _medals[i]->SetActive(i == _rewardIndex);
}

void WonderRewardRankRange::show() {
    const WonderRewardConfig* config = _entry->Config;
    if (!config) return;
    const RankRange& range = config->_rankRange;
    // The range counts from 0 and the text from 1. A length of 0 is a single place, so start 0
    // with length 0 shows just 1, and a longer range from start 3 begins with 4.
    const double first = range.start + 1.0;
    if (range.length == 0) _text->Show({"wonder.place"}, first);
    else _text->Show({"wonder.places"}, Format("{0} - {1}", first, range.End() + 1));
}

void WonderBonusRewardsContainer::OnStart() {
    Keep(_rewardEntry->RewardConfig.Watch({this, &RewardsDisplay::updateRewardDisplays}));
}

void WonderBonusRewardsDescriptionContainer::OnStart() {
    Keep(_bonusRewardsEntry->RewardConfig.Watch({this, &WonderBonusRewardsDescriptionContainer::updateDescriptions}));
}

void WonderBonusRewardsDescriptionContainer::updateDescriptions() {
    // The list is emptied in the same step, so that it keeps no references to destroyed lines.
    for (const auto& line : std::exchange(_descriptions, {})) line->Owner().Destroy();
    // The icons in WonderBonusRewardsContainer also take their rewards from Due, so the icons and
    // the texts agree.
    const RewardConfig reward = _spares->Due(**_bonusRewardsEntry->RewardConfig);
    // Kinds without a text are skipped. Fractions are cut off, and createDescriptionEntry drops
    // what is then below 1: 2.7 shows 2, and 0.7 shows nothing.
    for (const auto& [kind, amount] : reward.rewards)
        if (RewardsToLocalizationID::HasID(kind))
            createDescriptionEntry(RewardsToLocalizationID::RewardTypeToID(kind), std::trunc(amount));
    for (const std::string& image : reward.profileImageRewards)
        if (RewardsToLocalizationID::HasID(image))
            createDescriptionEntry(RewardsToLocalizationID::ProfileImageIDToID(image), 1);
}

void WonderBonusRewardsDescriptionContainer::createDescriptionEntry(const std::string& locaID, double amount) {
    if (amount < 1) return;
    Localize& line = _description.Create(*_hook);
    line.Show({locaID}, amount);
    _descriptions.push_back(&line);
}

void WonderRewardDetailEntryContainer::Construct(Shop& shop, const VIPService& vip, const ShopCatalogue& catalogue,
                                                 const PackageService& packages) {
    _shop = &shop;
    _vip = &vip;
    _catalogue = &catalogue;
    _packageService = &packages;
}

void WonderRewardDetailEntryContainer::OnStart() {
    Keep(_rewardEntry->Config.Watch({this, &WonderRewardDetailEntryContainer::updateRewardEntries}));
}

void WonderRewardDetailEntryContainer::updateRewardEntries() {
    const WonderRewardConfig* config = _rewardEntry->Config;
    // Config is null until it is set, and the cards then stay as they are.
    if (!config) return;
    std::size_t count = 0;
    for (const PaymentPackage package : config->_reward.packageRewards) {
        const std::optional<ProductInfo> product = productOf(package);
        // Skipped before count is raised, so that the indices have no gaps. cardAt needs this, as
        // it can append only one card at a time.
        if (!product) continue;
        ShopElement& card = cardAt(count++, _shopPrefabs->GetShopElementByPackage(package));
        // The back shows the VIP level the player would reach with this package. The sum is made
        // in double and capped, because it could exceed an int: 2147483640 points and 100 more
        // give 2147483647.
        const double points =
            std::min<double>(double(*_vip->Points) + product->vipValue, std::numeric_limits<int>::max());
        card.SetFront(*_shop, *product, false);
        card.SetBack(card.getInfoText(*product, _vip->GetLevelForPoints(int(points))));
    }
    // Removes the cards left over from an entry with more packages. This must come before
    // updateBonusItems, which places its card by the size of _packages.
    while (_packages.size() > count) {
        _packages.back().Element->Owner().Destroy();
        _packages.pop_back();
    }
    updateBonusItems(config->_reward);
}

// The index may be at most the number of cards; if it equals that number, a card is added. An
// existing card is kept if it came from the same template, and otherwise replaced.
ShopElement& WonderRewardDetailEntryContainer::cardAt(std::size_t index, const engine::Template<ShopElement>& kind) {
    if (index == _packages.size()) _packages.emplace_back();
    Card& card = _packages[index];
    if (card.Element && card.TemplateName == kind.Name) return *card.Element;
    if (card.Element) card.Element->Owner().Destroy();
    card = {&kind.Create(*_hook), kind.Name};
    card.Element->SetIndex(int(index));
    // Puts the card right after the one before it, and so ahead of a bonus card that already
    // stands in the same hook.
    card.Element->Owner().SetIndex(index == 0 ? 0 : _packages[index - 1].Element->Owner().Index() + 1);
    return *card.Element;
}

// Packages are free here. So if the store has not sent its products yet, the package is shown without a price.
std::optional<ProductInfo> WonderRewardDetailEntryContainer::productOf(PaymentPackage package) const {
    if (const ProductInfo* product = _shop->ProductOf(package)) return *product;
    const auto item = std::ranges::find(_catalogue->Items, package, &PaymentItem::Package);
    // A package known to neither the shop nor the catalogue gives an empty result, and the caller
    // shows no card for it.
    if (item == _catalogue->Items.end()) return {};
    return ProductInfo{*item, {}, _packageService->VIPValueOf(package)};
}

void WonderRewardDetailEntryContainer::updateBonusItems(const RewardConfig& reward) {
    // Unset kinds and empty image ids do not count as rewards, so an entry with nothing else gets
    // no bonus card.
    const auto isKind = [](const auto& entry) { return entry.first != RewardType::Unset; };
    const auto isImage = [](const std::string& id) { return !id.empty(); };
    const bool hasItems =
        std::ranges::any_of(reward.rewards, isKind) || std::ranges::any_of(reward.profileImageRewards, isImage);
    // With _packagesBesideItems at 1, no package leaves the card alone in _hook, one package puts
    // it beside that package, and two packages move it to _below.
    const bool isBelow = int(_packages.size()) > _packagesBesideItems;
    const bool isBesidePackage = !isBelow && !_packages.empty();
    // The new state is stored even if there are no items. A change means that the existing card
    // came from the other prefab and cannot be used again.
    const bool isOtherCard = std::exchange(_areItemsBesidePackage, isBesidePackage) != isBesidePackage;
    if (_bonusItems && (!hasItems || isOtherCard)) _bonusItems->Owner().Destroy();
    if (!hasItems) return;
    engine::Node& place = isBelow ? *_below : *_hook;
    if (_bonusItems) {
        // This points to the reward inside the entry's config and is no copy, so the season that
        // owns it must outlive the card's use of it.
        _bonusItems->RewardConfig = &reward;
        // Going from no package to two keeps the prefab but changes the place, so a card that is
        // used again has to move.
        _bonusItems->Owner().SetParent(place);
    } else {
        _bonusItems = &(isBesidePackage ? _besidePackagePrefab : _bonusItemsPrefab).Create(place, reward);
        _bonusItems->SetIndex(999);
    }
}
