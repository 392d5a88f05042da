#pragma once
// Labels of the military screen that show the player's stocks and what can be done with them.
#include "engine/motion/timeline.hpp"
#include "shell/texts/localize.hpp"

class InventoryService;
class MessagingService;
class MilitaryService;
class NavigationService;
class PlayerAliasViewModel;
class TownService;
class UpgradeManager;
struct MilitaryData;

namespace SFL::Inventory {
class IClashInventoryService;
}

// Base of the labels that show a stock. If it has a timeline, it plays it when the number changes. A subclass
// subscribes `update` to every change of its amount.
class StockDisplay : public engine::Component {
public:
    void update() { _isDirty = true; }

protected:
    virtual double amount() const = 0;

private:
    void OnStart() override { OnFrame(0); }  // a screen that a tap opens is drawn before its first OnFrame
    void OnFrame(float) override;

    engine::Ref<engine::Label> _text;
    std::optional<engine::Ref<engine::Timeline>> _blink;
    int _displayDigits = 3;
    std::optional<double> _shown;
    bool _isDirty = true;
    DESCRIBE(StockDisplay, (_text, _blink, _displayDigits))
};

// Shows the sum of the Money of all built towns. Cards are paid from it.
class GlobalMoneyAmountDisplay : public StockDisplay {
public:
    void Construct(const TownService& towns, MessagingService& messages);

private:
    double amount() const override;

    const TownService* _towns = nullptr;
    DESCRIBE(GlobalMoneyAmountDisplay, (), StockDisplay)
};

// Shows the player's battle experience.
class BattleExperienceAmountDisplay : public StockDisplay {
public:
    void Construct(const MilitaryData& profile);

private:
    double amount() const override;

    const MilitaryData* _profile = nullptr;
    DESCRIBE(BattleExperienceAmountDisplay, (), StockDisplay)
};

// Shows how many keys the player has.
class KeyAmountDisplay : public StockDisplay {
public:
    void Construct(InventoryService& inventory);

private:
    double amount() const override;

    InventoryService* _inventory = nullptr;
    DESCRIBE(KeyAmountDisplay, (), StockDisplay)
};

// Says what a win brings: a chest, or that no slot is free for one. Then the military screen opens with the chests.
class FightPrizeDisplay : public engine::Component {
public:
    void Construct(SFL::Inventory::IClashInventoryService& chests, const NavigationService& navigation) {
        _chests = &chests;
        _navigation = &navigation;
    }
    void OpenMilitary();

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _text;
    SFL::Inventory::IClashInventoryService* _chests = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(FightPrizeDisplay, (_text, OpenMilitary))
};

// Shows a short status on each tile of the main tab.
class MilitaryOverview : public engine::Component {
public:
    void Construct(MilitaryService& military, UpgradeManager& upgrades, const MilitaryData& profile,
                   const PlayerAliasViewModel& alias, SFL::Inventory::IClashInventoryService& chests,
                   MessagingService& messages);

private:
    void OnStart() override;
    void OnFrame(float) override;
    void onCardsChange() { _haveCardsChanged = true; }
    void showTroops();
    void showLeague();
    void showChests();

    engine::Ref<Localize> _troopsText, _leagueText, _chestsText;
    MilitaryService* _military = nullptr;
    UpgradeManager* _upgrades = nullptr;
    const MilitaryData* _profile = nullptr;
    const PlayerAliasViewModel* _alias = nullptr;
    SFL::Inventory::IClashInventoryService* _chests = nullptr;
    MessagingService* _messages = nullptr;
    bool _haveCardsChanged = true;  // true also after a change of what the player can pay for
    DESCRIBE(MilitaryOverview, (_troopsText, _leagueText, _chestsText))
};
