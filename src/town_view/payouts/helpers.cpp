/*
 * Shows the rows of two helpers and runs the popups that hire and use them. A row asks the virtual
 * check() for the obstacle in its town: show() turns the answer into buttons, and Call() asks
 * again on a tap and opens the fitting popup. Observables of the town redraw a row when its state
 * changes, while the price of a use is read every frame. The use popups pass the work on to the
 * power-up service.
 */
#include "helpers.hpp"

#include "foundation/messaging_service.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/power_ups.hpp"
#include "wording.hpp"

// Broadcasts when the popup opens and closes, for the conditions of tutorials.
static void broadcastWhileOpen(PopupViewModel& popup, MessagingService& messages, EventKey<bool> key) {
    // The key is captured by value because the parameter is gone when the event fires; messages is
    // captured by reference and must outlive the popup.
    popup.OnShow.Add([&messages, key] { messages.Broadcast(key, true); });
    popup.OnDestruct.Add([&messages, key] { messages.Broadcast(key, false); });
}

void UnlockManagerPopup::Construct(const ConstructionData& data, const WorkerManagerService& foremen,
                                   MessagingService& messages) {
    _descriptionText->SetParameters(foremen.BonusHours());
    _diamondCostsButton->SetCosts(data.DiamondCosts);
    _diamondCostsButton->OnBuySucessful.Add(data.SubmitAction);
    _diamondCostsButton->OnBuySucessful.Add({this, &PopupViewModel::StartOutAnimation});
    broadcastWhileOpen(*this, messages, TownEvents::UnlockManagerPopupOpen);
}

void UseWorkerManagerPopup::Construct(TownData& town, const WorkerManagerService& foremen) {
    _town = &town;
    _descriptionText->SetParameters(foremen.BonusHours(), TownName(town));
}

bool UseWorkerManagerPopup::use() { return _powerUps->DistributeWorkers(*_town); }

void WorkerManagerAlreadyInUsePopup::OnFrame(float) {
    const double seconds = _foremen->RemainingSeconds(*_town);
    _timeText->SetText(CountdownText(seconds));
    if (seconds == 0) StartOutAnimation();
}

void MultiBuildEntry::Construct(const ProducerSimulationData& order) {
    const ProducerTemplate& producer = *order.Data->Template;
    _name->Show({producer.NameLocalisationKey});
    _levels->SetParameters(order.UpgradeCount);
    _icon->Sprite = producer.IconSprite;
}

void TownMultiBuildPopupViewModel::Construct(const MaximizeEfficiencyService::SimulationResult& plan,
                                             MessagingService& messages) {
    _plan = &plan;
    broadcastWhileOpen(*this, messages, TownEvents::MaximizeEfficiencySelected);
}

void TownMultiBuildPopupViewModel::OnStart() {
    const std::string total = PriceText(_plan->BestOptionCosts, _displayDigitsSimulatedCost);
    _submitButtonText->SetText(total);
    _diamondButtonText->SetParameters(total);
    // This is a copy, so sorting leaves the plan that use() passes on in its own order. Equal
    // counts keep that order too: 2, 5, 2 becomes 5, 2, 2 with the first 2 still ahead.
    std::vector orders = _plan->BestOption.GetAllSimDatas();
    std::ranges::stable_sort(orders, std::greater(), &ProducerSimulationData::UpgradeCount);
    // The templates take turns: with two of them, rows 0 and 2 use the first and row 1 the second.
    // If there are orders, _entries must not be empty, or the remainder would divide by zero.
    for (std::size_t line = 0; line < orders.size(); ++line)
        _entries[line % _entries.size()].Create(*_list, std::move(orders[line]));
}

bool TownMultiBuildPopupViewModel::use() { return _powerUps->MaximizeEfficiency(*_plan); }

void ManagerButton::Construct(TownData& town, PopupHandler& popups, CommonPopups& common,
                              const PowerUpService& powerUps) {
    _town = &town;
    _popups = &popups;
    _common = &common;
    _powerUps = &powerUps;
}

// Obstacles other than a boss town, such as missing money, do not hide the buttons; Call() deals
// with them on a tap. A hired helper who is at work gets neither a hire nor a use button.
void ManagerButton::show(bool isHired, bool isAtWork) {
    _price->Show(cost());
    const bool worksHere = check() != ManagerObstacle::BossTown;
    if (!worksHere) _effectText->Show({"helper.notHere"});
    _whyNotButton->SetActive(!worksHere);
    _hireButton->SetActive(worksHere && !isHired);
    _canWork = worksHere && isHired && !isAtWork;
    showUse();
}

// OnFrame calls this too, so the row switches between the free and the paid button when the offer
// changes. Until show() has run, _canWork is false and both stay hidden.
void ManagerButton::showUse() {
    const double diamonds = _powerUps->OfferFor(_usageType).Diamonds;
    _useButton->SetActive(_canWork && diamonds == 0);
    _payButton->SetActive(_canWork && diamonds > 0);
    _usePrice->Show(diamonds);
}

void ManagerButton::Call() {
    switch (check()) {
        case ManagerObstacle::BossTown:
            _common->ShowNoManagerInBossTown(_town->Template->bossTownType);
            break;
        case ManagerObstacle::NotHired:
            _popups->Show(_unlockPopup, UnlockManagerPopup::ConstructionData{{this, &ManagerButton::hire}, cost()});
            break;
        case ManagerObstacle::Money:
            _common->ShowAdvice(Advice::NotEnoughMoneyForMultiBuild);
            break;
        case ManagerObstacle::AlreadyAtWork:
        case ManagerObstacle::None:
            offerWork();
            break;
    }
}

void DistributeWorkersButton::OnStart() {
    Keep(_town->WorkerManagerData.Recruited.Subscribe({this, &DistributeWorkersButton::showState}));
    Keep(_town->WorkerManagerData.BonusActive.Watch({this, &DistributeWorkersButton::showState}));
}

void DistributeWorkersButton::showState() {
    const WorkerManagerData& foreman = _town->WorkerManagerData;
    show(foreman.Recruited, foreman.BonusActive);
    for (const auto& node : _whileAtWork) node->SetActive(foreman.BonusActive);
}

void DistributeWorkersButton::OnFrame(float seconds) {
    // The override replaces the base method, so without this call the use buttons would no longer
    // follow the offer.
    ManagerButton::OnFrame(seconds);
    if (_timeText->IsOn()) _timeText->SetText(CountdownText(_foremen->RemainingSeconds(*_town)));
}

void DistributeWorkersButton::offerWork() {
    if (check() == ManagerObstacle::AlreadyAtWork) _popups->Show(_atWorkPopup, *_town);
    else _popups->Show(_usePopup, *_town);
}

void MaximizeEfficiencyButton::OnStart() {
    Keep(_town->MultiBuildUnlocked.Watch([this] { show(_town->MultiBuildUnlocked); }));
}

void ToggleFoldout::fold(bool isOut) {
    // Calling Foldin() on closed content ends here, so only real changes are broadcast.
    if (isOut == _content->IsVisible()) return;
    _content->SetVisible(isOut);
    _arrow->Sprite = isOut ? _whileOut : _whileIn;
    _messages->Broadcast(GeneralEvents::PowerUpRolloutOpen, isOut);
}
