#pragma once
// The popup in which the player unlocks a card and raises its level.
#include "battle/units/unit_data.hpp"
#include "engine/motion/timeline.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/popups.hpp"
#include "unit_facts.hpp"

class IBattleExperienceService;
class MilitaryCardView;
class NavigationService;
class UpgradeManager;
struct MilitaryCardData;

namespace engine {
class Button;
}

namespace SFL::MilitaryView {

// The id with which a tutorial blocks the popup of one unit, and the button in it.
BlockableID UnitDetailsID(const std::string& unitId);

// The values of a card now and after its next step, and the price of that step. The next step is to unlock the card, or
// to raise its level.
struct UpgradeModel {
    std::string UnitID;
    bool Unlocked = false;
    bool UpgradeAllowed = false;  // true if the card is below its highest level
    double GoldCost = 0;
    double BattleExperienceCost = 0;  // the number that is shown
    UnitCreationData CurrentUnitCreationData;
    UnitCreationData UpgradedUnitCreationData;  // equal to the current values if the card has its highest level
};

// Keeps the UpgradeModel of a card up to date, and buys its next step.
class UpgradeViewModel {
public:
    UpgradeViewModel(const MilitaryCardData& card, const MilitaryService& military, UpgradeManager& upgrades);

    const UpgradeModel& Model() const { return _model; }
    bool IsLevelReached() const;  // false if the kingdom must grow before the card can be unlocked
    bool HasEnoughMoney() const;  // this and HasEnoughExperience look only at the price
    bool HasEnoughExperience() const;
    bool LacksOnlyExperience() const;  // Upgrade then leads to the shop
    bool Upgrade();

    engine::Event<> OnChanged;

private:
    void refresh();

    const MilitaryCardData& _card;
    const MilitaryService& _military;
    UpgradeManager& _upgrades;
    UpgradeModel _model;
    engine::Subscription _levelChanges, _lockChanges;
};

// Shows one value of a unit, and how much the next level adds to it.
class UnitUpgradeDisplay : public engine::Component {
public:
    void SetValues(float currentValue, float upgradedValue);

private:
    engine::Ref<engine::Label> _value, _delta;
    engine::Ref<engine::Timeline> _blink;
    std::optional<float> _shown;
    DESCRIBE(UnitUpgradeDisplay, (_value, _delta, _blink))
};

// Shows the data of an UpgradeViewModel.
class UpgradeView : public engine::Component {
public:
    void Construct(const MilitaryService& military) { _military = &military; }
    void Init(UpgradeViewModel& viewModel);

    engine::Event<> OnLevelRaised, OnUnlocked;  // for the animations of the card

private:
    void OnFrame(float) override;
    void draw();
    void showVerb();

    engine::Ref<MilitaryCardView> _cardView;
    engine::Ref<Localize> _name, _flavour, _buttonLabel;
    engine::Ref<engine::Node> _topLevelNotice;
    engine::Ref<UnitTypeDisplay> _types;
    engine::Ref<UnitUpgradeDisplay> _troopDamage, _castleDamage, _hitPoints, _range, _speed;
    engine::Ref<engine::Label> _moneyText, _experienceText;
    int _displayDigitsForCurrencies = 5;
    engine::Colour _notEnoughCurrencyColor{1, 0, 0, 1};

    const MilitaryService* _military = nullptr;
    const UpgradeViewModel* _viewModel = nullptr;
    bool _wasUnlocked = false;
    bool _lackedOnlyExperience = false;
    DESCRIBE(UpgradeView, (_cardView, _name, _flavour, _buttonLabel, _topLevelNotice, _types, _troopDamage,
                           _castleDamage, _hitPoints, _range, _speed, _moneyText, _experienceText,
                           _displayDigitsForCurrencies, _notEnoughCurrencyColor, OnLevelRaised, OnUnlocked))
};

// Shows one card, and sells its next step. If the player has too little experience, it opens the shop.
class UpgradePopupViewModel : public PopupViewModel {
public:
    struct ConstructionData {
        std::string UnitID;  // must be the id of a known card
    };
    void Construct(const ConstructionData& data, const MilitaryService& military, UpgradeManager& upgrades,
                   const IBattleExperienceService& experience, BlockableService& blockables,
                   const NavigationService& navigation);
    void Upgrade();

private:
    void OnStart() override;
    void OnFrame(float) override;
    engine::Routine restButton();

    engine::Ref<UpgradeView> _view;
    engine::Ref<engine::Button> _upgradeButton;
    engine::Ref<engine::Node> _buttonCover;
    float _restSeconds = 0.45f;
    const IBattleExperienceService* _experience = nullptr;
    BlockableService* _blockables = nullptr;
    const NavigationService* _navigation = nullptr;
    std::optional<UpgradeViewModel> _viewModel;
    DESCRIBE(UpgradePopupViewModel, (_view, _upgradeButton, _buttonCover, _restSeconds, Upgrade), PopupViewModel)
};

}
