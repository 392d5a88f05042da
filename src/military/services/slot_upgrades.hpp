#pragma once
#include <optional>
#include <vector>

class ConfigService;
class HardCurrencyService;
class IBattleExperienceService;
class UnitSlotsData;
struct MilitaryCollectionData;

// The next group of deck slots that can be raised to level 1, and its prices. The prices are not rounded.
struct SlotGroupOffer {
    int Group = 0;
    std::vector<int> Slots = {};  // only the slots that gain a level; never empty
    double Diamonds = 0;
    double Experience = 0;
};

enum class SlotPurchase { Bought, NothingLeft, NotEnoughExperience, NotEnoughDiamonds };

// Sells levels for the slots of the attack deck. A group costs diamonds and battle experience, a single slot only
// diamonds.
class SlotUpgradeService {
public:
    static constexpr int DefaultGroupSize = 2;

    SlotUpgradeService(MilitaryCollectionData& collection, const ConfigService& config, HardCurrencyService& diamonds,
                       IBattleExperienceService& experience);

    // Returns nothing if no group is left. It skips groups whose slots were all upgraded one by one.
    std::optional<SlotGroupOffer> NextGroup(int groupSize = DefaultGroupSize) const;
    // Returns what BuyGroup would return, but buys nothing.
    SlotPurchase CheckGroup(int groupSize = DefaultGroupSize) const;
    SlotPurchase BuyGroup(int groupSize = DefaultGroupSize);

    std::optional<double> SingleCosts(int slotIndex) const;  // in whole diamonds; empty at the highest level
    SlotPurchase BuySingle(int slotIndex);

private:
    UnitSlotsData& _slots;
    const ConfigService& _config;
    HardCurrencyService& _diamonds;
    IBattleExperienceService& _experience;
};
