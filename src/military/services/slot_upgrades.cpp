#include "slot_upgrades.hpp"

#include "battle_experience.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"
#include "military/records/collection_data.hpp"

SlotUpgradeService::SlotUpgradeService(MilitaryCollectionData& collection, const ConfigService& config,
                                       HardCurrencyService& diamonds, IBattleExperienceService& experience)
    : _slots(collection.UnitSlotsData), _config(config), _diamonds(diamonds), _experience(experience) {}

std::optional<SlotGroupOffer> SlotUpgradeService::NextGroup(int groupSize) const {
    if (groupSize < 1) throw std::invalid_argument("a group needs at least one slot");
    const UnitCollectionDataConfig& config = Section<UnitCollectionDataConfig>(_config);
    const auto isRaisedAtStart = [](const UnitSlotConfig& slot) { return slot.StartSlotLevel > 0; };
    const long raisedAtStart = std::ranges::count_if(config.StartSlotConfigs, isRaisedAtStart);
    const long slotCount = std::ssize(_slots.UnitSlotDatas);

    for (int group = std::max(*_slots.UpgradedAmount(), 0);; ++group) {
        const long first = raisedAtStart + long(groupSize) * group;
        if (first >= slotCount) return std::nullopt;
        std::vector<int> gaining;
        for (long index = first; index < std::min(first + groupSize, slotCount); ++index)
            if (*_slots.UnitSlotDatas[index].Level() < 1) gaining.push_back(int(index));
        if (gaining.empty()) continue;
        return SlotGroupOffer{.Group = group,
                              .Slots = gaining,
                              .Diamonds = config.SlotUpgradeCosts.at(0).Evaluate(group),
                              .Experience = config.SlotUpgradeExpCosts.at(0).Evaluate(group)};
    }
}

SlotPurchase SlotUpgradeService::CheckGroup(int groupSize) const {
    const std::optional<SlotGroupOffer> offer = NextGroup(groupSize);
    if (!offer) return SlotPurchase::NothingLeft;
    if (!Covers(_experience.GetBattleExperience(), offer->Experience)) return SlotPurchase::NotEnoughExperience;
    if (!_diamonds.CanPay(offer->Diamonds)) return SlotPurchase::NotEnoughDiamonds;
    return SlotPurchase::Bought;
}

SlotPurchase SlotUpgradeService::BuyGroup(int groupSize) {
    if (const SlotPurchase result = CheckGroup(groupSize); result != SlotPurchase::Bought) return result;
    const SlotGroupOffer offer = *NextGroup(groupSize);
    _diamonds.RequestHardCurrency(offer.Diamonds);
    _experience.RequestBattleExperience(offer.Experience);
    for (const int index : offer.Slots) {
        Observable<int>& level = _slots.UnitSlotDatas[index].Level();
        level += 1;
    }
    _slots.UpgradedAmount() = offer.Group + 1;
    return SlotPurchase::Bought;
}

std::optional<double> SlotUpgradeService::SingleCosts(int slotIndex) const {
    if (slotIndex < 0 || slotIndex >= std::ssize(_slots.UnitSlotDatas)) return std::nullopt;
    const UnitCollectionDataConfig& config = Section<UnitCollectionDataConfig>(_config);
    const int level = _slots.UnitSlotDatas[slotIndex].Level();
    if (level >= config.MaxSlotLevel) return std::nullopt;
    return std::floor(config.SlotUpgradeCosts.at(level).Evaluate(_slots.GetSlotUpgradeAmount(level) + 1));
}

SlotPurchase SlotUpgradeService::BuySingle(int slotIndex) {
    const std::optional<double> costs = SingleCosts(slotIndex);
    if (!costs) return SlotPurchase::NothingLeft;
    if (!_diamonds.RequestHardCurrency(*costs)) return SlotPurchase::NotEnoughDiamonds;
    Observable<int>& level = _slots.UnitSlotDatas[slotIndex].Level();
    _slots.ChangeSlotUpgradeAmount(level, _slots.GetSlotUpgradeAmount(level) + 1);
    level += 1;
    return SlotPurchase::Bought;
}
