#pragma once
// The views of the foreman and the master builder, called helpers: their rows in the panels, and their popups.
#include "economy/managers.hpp"
#include "engine/ui/image.hpp"
#include "use_manager_popup.hpp"

class CommonPopups;

// Hires a helper for diamonds.
class UnlockManagerPopup : public PopupViewModel {
public:
    struct ConstructionData {
        engine::Callback<> SubmitAction;
        double DiamondCosts = 0;
    };
    void Construct(const ConstructionData& data, const WorkerManagerService& foremen, MessagingService& messages);

private:
    engine::Ref<Localize> _descriptionText;
    engine::Ref<DiamondCostsButton> _diamondCostsButton;
    DESCRIBE(UnlockManagerPopup, (_descriptionText, _diamondCostsButton), PopupViewModel)
};

// Asks whether the foreman should start working.
class UseWorkerManagerPopup : public UseManagerPopup {
public:
    void Construct(TownData& town, const WorkerManagerService& foremen);

private:
    bool use() override;

    engine::Ref<Localize> _descriptionText;
    TownData* _town = nullptr;
    DESCRIBE(UseWorkerManagerPopup, (_descriptionText), UseManagerPopup)
};

// Shows for how long the foreman is still working.
class WorkerManagerAlreadyInUsePopup : public PopupViewModel {
public:
    void Construct(const TownData& town, const WorkerManagerService& foremen) {
        _town = &town;
        _foremen = &foremen;
    }

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> _timeText;
    const TownData* _town = nullptr;
    const WorkerManagerService* _foremen = nullptr;
    DESCRIBE(WorkerManagerAlreadyInUsePopup, (_timeText), PopupViewModel)
};

// A row of the TownMultiBuildPopupViewModel.
class MultiBuildEntry : public engine::Component {
public:
    void Construct(const ProducerSimulationData& order);

private:
    engine::Ref<Localize> _name, _levels;
    engine::Ref<engine::Image> _icon;
    DESCRIBE(MultiBuildEntry, (_name, _levels, _icon))
};

// Lists the levels that the master builder would buy, and buys them.
class TownMultiBuildPopupViewModel : public UseManagerPopup {
public:
    void Construct(const MaximizeEfficiencyService::SimulationResult& plan, MessagingService& messages);

private:
    void OnStart() override;
    bool use() override;

    engine::Ref<engine::Node> _list;
    std::vector<engine::Template<MultiBuildEntry>> _entries;  // the templates for alternating rows
    engine::Ref<engine::Label> _submitButtonText;
    // The text of the button with the price in diamonds. It names the Money, which is spent as well.
    engine::Ref<Localize> _diamondButtonText;
    int _displayDigitsSimulatedCost = 3;
    const MaximizeEfficiencyService::SimulationResult* _plan = nullptr;
    DESCRIBE(TownMultiBuildPopupViewModel,
             (_list, _entries, _submitButtonText, _diamondButtonText, _displayDigitsSimulatedCost), UseManagerPopup)
};

// The row of a helper. It offers to hire the helper or to let them work. A tap opens the popup that fits the helper's
// state. In a boss town, where no helper works, the row says so and offers neither.
class ManagerButton : public engine::Component {
public:
    void Construct(TownData& town, PopupHandler& popups, CommonPopups& common, const PowerUpService& powerUps);
    void Call();

protected:
    void show(bool isHired, bool isAtWork = false);
    void OnFrame(float) override { showUse(); }

    TownData* _town = nullptr;
    PopupHandler* _popups = nullptr;

private:
    virtual ManagerObstacle check() const = 0;
    virtual double cost() const = 0;
    virtual void hire() = 0;
    virtual void offerWork() = 0;
    void showUse();

    UsageType _usageType = UsageType::Unset;
    engine::Ref<engine::Node> _hireButton, _useButton, _payButton, _whyNotButton;  // _payButton: a use for diamonds
    engine::Ref<Localize> _effectText;
    engine::Ref<DiamondPrice> _price, _usePrice;
    engine::Template<UnlockManagerPopup> _unlockPopup;
    CommonPopups* _common = nullptr;
    const PowerUpService* _powerUps = nullptr;
    bool _canWork = false;
    DESCRIBE(ManagerButton, (_usageType, _hireButton, _useButton, _payButton, _whyNotButton, _effectText, _price,
                             _usePrice, _unlockPopup, Call))
};

class DistributeWorkersButton : public ManagerButton {
public:
    void Construct(const WorkerManagerService& foremen) { _foremen = &foremen; }

private:
    void OnStart() override;
    void OnFrame(float) override;
    void showState();

    ManagerObstacle check() const override { return _foremen->Check(*_town); }
    double cost() const override { return _foremen->Cost(); }
    void hire() override { _foremen->Hire(*_town); }
    void offerWork() override;

    std::vector<engine::Ref<engine::Node>> _whileAtWork;
    engine::Ref<engine::Label> _timeText;
    engine::Template<UseWorkerManagerPopup> _usePopup;
    engine::Template<WorkerManagerAlreadyInUsePopup> _atWorkPopup;
    const WorkerManagerService* _foremen = nullptr;
    DESCRIBE(DistributeWorkersButton, (_whileAtWork, _timeText, _usePopup, _atWorkPopup), ManagerButton)
};

class MaximizeEfficiencyButton : public ManagerButton {
public:
    void Construct(MaximizeEfficiencyService& builder) { _builder = &builder; }

private:
    void OnStart() override;

    ManagerObstacle check() const override { return _builder->Check(*_town); }
    double cost() const override { return _builder->Cost(); }
    void hire() override { _builder->Hire(*_town); }
    void offerWork() override { _popups->Show(_usePopup, _builder->Simulate(*_town)); }

    engine::Template<TownMultiBuildPopupViewModel> _usePopup;
    MaximizeEfficiencyService* _builder = nullptr;
    DESCRIBE(MaximizeEfficiencyButton, (_usePopup), ManagerButton)
};

// Opens and closes the part of the town hall's panel that contains the helpers' rows.
class ToggleFoldout : public engine::Component {
public:
    void Construct(MessagingService& messages) { _messages = &messages; }
    void Toggle() { fold(!_content->IsVisible()); }
    void Foldin() { fold(false); }

private:
    void fold(bool isOut);

    engine::Ref<engine::ShowHide> _content;
    engine::Ref<engine::Image> _arrow;
    engine::SpriteName _whileIn, _whileOut;
    MessagingService* _messages = nullptr;
    DESCRIBE(ToggleFoldout, (_content, _arrow, _whileIn, _whileOut, Toggle, Foldin))
};
