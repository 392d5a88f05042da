#pragma once
// What the military screen tells about the player and his stocks.
#include "engine/motion/timeline.hpp"
#include "shell/texts/localize.hpp"

class InventoryService;
class KingdomData;
class MilitaryService;
class PlayerAliasViewModel;
class PlayerPicture;
class TownService;
class UpgradeManager;
struct MilitaryData;

namespace SFL::Inventory {
class IClashInventoryService;
}

// Keeps the player's public name in its label.
class PlayerNameDisplay : public engine::Component {
public:
    void Construct(const PlayerAliasViewModel& alias);

private:
    void show();

    engine::Ref<engine::Label> _playerNameText;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(PlayerNameDisplay, (_playerNameText))
};

// Keeps his portrait in its picture.
class PlayerPortraitDisplay : public engine::Component {
public:
    void Construct(const PlayerAliasViewModel& alias) { _alias = &alias; }

private:
    void OnStart() override;
    void show();

    engine::Ref<PlayerPicture> _playerPortrait;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(PlayerPortraitDisplay, (_playerPortrait))
};

// Keeps the kingdom's level in its text, as {0}.
class KingdomLevelDisplay : public engine::Component {
public:
    void Construct(const KingdomData& kingdom) { _kingdom = &kingdom; }

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _kingdomLevelText;
    const KingdomData* _kingdom = nullptr;
    DESCRIBE(KingdomLevelDisplay, (_kingdomLevelText))
};

// The number of a counter. With a timeline, it blinks when it changes.
class StockDisplay : public engine::Component {
protected:
    virtual double amount() const = 0;

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> _text;
    std::optional<engine::Ref<engine::Timeline>> _blink;
    int _displayDigits = 3;
    std::optional<double> _shown;
    DESCRIBE(StockDisplay, (_text, _blink, _displayDigits))
};

// The Money of all built towns, from which cards are paid.
class GlobalMoneyAmountDisplay : public StockDisplay {
public:
    void Construct(const TownService& towns) { _towns = &towns; }

private:
    double amount() const override;

    const TownService* _towns = nullptr;
    DESCRIBE(GlobalMoneyAmountDisplay, (), StockDisplay)
};

// The player's battle experience.
class BattleExperienceAmountDisplay : public StockDisplay {
public:
    void Construct(const MilitaryData& profile) { _profile = &profile; }

private:
    double amount() const override;

    const MilitaryData* _profile = nullptr;
    DESCRIBE(BattleExperienceAmountDisplay, (), StockDisplay)
};

// The player's keys.
class KeyAmountDisplay : public StockDisplay {
public:
    void Construct(InventoryService& inventory) { _inventory = &inventory; }

private:
    double amount() const override;

    InventoryService* _inventory = nullptr;
    DESCRIBE(KeyAmountDisplay, (), StockDisplay)
};

// Says in a few words what waits behind each tile of the main tab.
class MilitaryOverview : public engine::Component {
public:
    void Construct(MilitaryService& military, const UpgradeManager& upgrades, const MilitaryData& profile,
                   const PlayerAliasViewModel& alias, SFL::Inventory::IClashInventoryService& chests);

private:
    void OnStart() override { Start(keepUpToDate()); }
    engine::Routine keepUpToDate();
    void showTroops();
    void showLeague();
    void showChests();

    engine::Ref<Localize> _troopsText, _leagueText, _chestsText;
    MilitaryService* _military = nullptr;
    const UpgradeManager* _upgrades = nullptr;
    const MilitaryData* _profile = nullptr;
    const PlayerAliasViewModel* _alias = nullptr;
    SFL::Inventory::IClashInventoryService* _chests = nullptr;
    DESCRIBE(MilitaryOverview, (_troopsText, _leagueText, _chestsText))
};
