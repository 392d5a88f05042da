#pragma once
#include "engine/ui/button.hpp"
#include "offer.hpp"
#include "requirements.hpp"

class BlockableService;
class CommonPopups;
class ProducerOutputCalculationService;
class ProducerUpgradeService;

// A future level of the producer: its earnings, its price and its requirements.
class ProducerPanel : public ProducerDetailsBehaviour {
public:
    void Construct(const ProducerOutputCalculationService& output, const ProducerUpgradeService& upgrades,
                   Localizer& localizer);

    int LevelOffset = 1;  // added to the producer's current level

private:
    void onSelectedProducerChange() override;
    void OnLateFrame(float) override;
    void showLevel();
    void showEarnings();
    int level() const { return *producer().OutputLevel + LevelOffset; }

    engine::Ref<Localize> _levelText;
    engine::Ref<engine::Label> _moneyText, _gloryText, _costsText;
    engine::Ref<ProducerUpgradeBuildingRequirementDisplayContainer> _requirements;
    engine::Ref<engine::Timeline> _blink;  // null if it has none; played when the producer reaches a new level
    engine::Colour _enoughColor{1}, _notEnoughColor{1, 0, 0, 1};
    int _digits = 3;

    const ProducerOutputCalculationService* _output = nullptr;
    const ProducerUpgradeService* _upgrades = nullptr;
    Localizer* _localizer = nullptr;
    double _currentCosts = 0;
    DESCRIBE(ProducerPanel,
             (LevelOffset, _levelText, _moneyText, _gloryText, _costsText, _requirements, _blink, _enoughColor,
              _notEnoughColor, _digits),
             ProducerDetailsBehaviour)
};

// Creates the panels of the levels after the next one.
class UpgradeProducerPanelContainer : public engine::Component {
    void OnStart() override;

    engine::Template<ProducerPanel> _inactivePanelPrefab;
    int _interactivePanelCount = 9;
    DESCRIBE(UpgradeProducerPanelContainer, (_inactivePanelPrefab, _interactivePanelCount))
};

// Builds the producer, or buys its next level. If that is not possible, it shows the reason.
class ProducerUpgradeButton : public ProducerDetailsBehaviour {
public:
    void Construct(ProducerUpgradeService& upgrades, CommonPopups& popups, BlockableService& blockables);

private:
    struct Look {
        engine::SpriteName Frame;
        engine::Colour Verb{1}, Edge{0};  // Edge is also used for the price, whose own colour is set by its panel
        DESCRIBE(Look, (Frame, Verb, Edge))
    };
    void onSelectedProducerChange() override;
    void OnLateFrame(float) override;
    void showRefusal();
    void press();
    void showRequirements();
    void showUpgradeFirstPopup();

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Label> _verb, _price;
    Look _affordable, _tooDear;
    engine::Ref<ProducerUpgradeBuildingRequirementDisplayContainer> _requirementDisplayContainer;
    engine::Ref<ProducerRequirementMissingNote> _note;
    engine::Ref<BuyOutputUpgradeWithDiamondsNotificationContent> _offer;
    ProducerUpgradeService* _upgrades = nullptr;
    CommonPopups* _popups = nullptr;
    BlockableService* _blockables = nullptr;
    DESCRIBE(ProducerUpgradeButton,
             (_button, _verb, _price, _affordable, _tooDear, _requirementDisplayContainer, _note, _offer,
              showUpgradeFirstPopup),
             ProducerDetailsBehaviour)
};
