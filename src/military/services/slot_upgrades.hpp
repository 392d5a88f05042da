#pragma once
#include <optional>
#include <vector>

class ConfigService;
class HardCurrencyService;
class IBattleExperienceService;
class UnitSlotsData;
struct MilitaryCollectionData;

// The next group of deck slots that can be raised to level 1, and its prices, unrounded.
struct SlotGroupOffer {
    int Group = 0;
    std::vector<int> Slots = {};  // those that gain; never empty
    double Diamonds = 0;
    double Experience = 0;
};

enum class SlotPurchase { Bought, NothingLeft, NotEnoughExperience, NotEnoughDiamonds };

// Sells levels of the attack deck's slots: to a group for diamonds and experience, to a single one for diamonds.
class SlotUpgradeService {
public:
    static constexpr int DefaultGroupSize = 2;

    SlotUpgradeService(MilitaryCollectionData& collection, const ConfigService& config, HardCurrencyService& diamonds,
                       IBattleExperienceService& experience);

    // None when no slot is left. A group whose slots were all raised singly is passed over.
    std::optional<SlotGroupOffer> NextGroup(int groupSize = DefaultGroupSize) const;
    SlotPurchase CheckGroup(int groupSize = DefaultGroupSize) const;  // what BuyGroup would answer
    SlotPurchase BuyGroup(int groupSize = DefaultGroupSize);

    std::optional<double> SingleCosts(int slotIndex) const;  // in whole diamonds; none at the top level
    SlotPurchase BuySingle(int slotIndex);

private:
    UnitSlotsData& _slots;
    const ConfigService& _config;
    HardCurrencyService& _diamonds;
    IBattleExperienceService& _experience;
};
