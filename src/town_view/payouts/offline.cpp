/*
 * Pays a town's offline earnings, either quietly after a delay or through a popup that can
 * multiply them. AddOfflineTimeRessources checks them when they change, when a scene change starts
 * or ends, and when the popup closes; ShouldShowPopup picks the way. Both ways read the amount
 * from the town when they need it, so they include what has arrived meanwhile. When a town
 * unloads, leave() ends the checks, the waiting routine and the popup.
 */
#include "offline.hpp"

#include "bonus_buttons.hpp"
#include "economy/production.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_data.hpp"
#include "wording.hpp"

using namespace engine;

void OfflineTimePopupViewModel::Construct(TownData& town, OfflineTimeService& offline, const ConfigService& config) {
    _town = &town;
    _offline = &offline;
    _bonusButtons->SetCosts(config.ProductionDiamondCostsOfflineEarningsBoost());
    _bonusButtons->OnTaken.Add({this, &OfflineTimePopupViewModel::applyBonus});
}

void OfflineTimePopupViewModel::OnStart() {
    Keep(_offline->OnOfflineTimeChange.Subscribe([this](TownData& town) {
        if (&town == _town) show();
    }));
    show();
}

void OfflineTimePopupViewModel::show() {
    if (isPaid()) return;  // the earnings were cleared by the payment
    const OfflineTimeData& earnings = _town->OfflineTimeEarnings;
    _descriptionText->SetParameters(TownName(*_town), CountdownText(std::round(earnings.Seconds)));
    _gains->Show(earnings * (_isAdBonus ? _offline->AdFactor() : 1));
}

void OfflineTimePopupViewModel::applyBonus() {
    // The flag is set before show(), which multiplies the gains by it; pay() later uses it to
    // choose the grant.
    _isAdBonus = true;
    _bonusButtons->Owner().SetActive(false);
    show();
    // With a factor of 2, earnings of 100 are shown as 200, and 1 / 2 is the share of that which
    // was shown before the bonus.
    _gains->CountUpFrom(1 / _offline->AdFactor());
    OnBonus();
}

void OfflineTimePopupViewModel::pay() {
    if (_isAdBonus) _offline->GrantEarningsWithAdBonus(*_town);
    else _offline->GrantEarnings(*_town);
}

void LocalizeOfflineTimeBonus::OnCreated() {
    for (Localize* text : Owner().GetAll<Localize>()) text->SetParameters(Format("{0}x", _config->ProductionAdBonus()));
}

void AddOfflineTimeRessources::Construct(TownData& town, OfflineTimeService& offline, PopupHandler& popups,
                                         MessagingService& messages, LoadingSceneDataRepository& loading) {
    _town = &town;
    _offline = &offline;
    _popups = &popups;
    _messages = &messages;
    _loading = &loading.Data();
}

void AddOfflineTimeRessources::OnStart() {
    Keep(_messages->Subscribe(TownEvents::TownUnloading, [this](TownData&) { leave(); }));
    // Unlike the subscription above, these go into _occasions, so that leave() can end them while
    // the component still exists.
    _occasions.push_back(_offline->OnOfflineTimeChange.Subscribe({this, &AddOfflineTimeRessources::onEarned}));
    _occasions.push_back(_loading->ChangingScene.Watch({this, &AddOfflineTimeRessources::checkOfflineEarnings}));
}

void AddOfflineTimeRessources::onEarned(TownData& town) {
    if (&town == _town) checkOfflineEarnings();
}

void AddOfflineTimeRessources::checkOfflineEarnings() {
    if (_loading->ChangingScene) return;
    OfflineTimeData& earnings = _town->OfflineTimeEarnings;
    if (earnings.IsEmpty()) {
        earnings.Clear();
        closePopup();
    } else if (!_offline->ShouldShowPopup(earnings)) {
        // A check during the wait starts no second routine. The waiting one looks at the earnings
        // again before it pays, so it covers an increase.
        if (!_isPayingQuietly) Start(payQuietly());
    } else if (!hasOpenPopup()) {
        _currentPopup = &_popups->Show(_popup, *_town);
        // Earnings that arrive after the popup has paid, for instance before a save, are checked again when it closes.
        _occasions.push_back(_currentPopup->OnClose.Subscribe({this, &AddOfflineTimeRessources::checkOfflineEarnings}));
    }
}

Routine AddOfflineTimeRessources::payQuietly() {
    _isPayingQuietly = true;
    co_await Seconds(_particlesDelay);
    if (isQuietPayoutDue())
        for (const auto& effect : particles) effect->CreateEffect();
    co_await Seconds(_addEarningsDelay - _particlesDelay);
    // With the default delays, the particles come after 2 seconds and the payment after 3. The
    // flag is cleared before paying, so a check during the payment can start the next wait.
    _isPayingQuietly = false;
    if (isQuietPayoutDue()) _offline->GrantEarnings(*_town);
}

// The earnings may have grown during the delay. If they are enough for the popup now, they are not paid here.
bool AddOfflineTimeRessources::isQuietPayoutDue() const {
    const OfflineTimeData& earnings = _town->OfflineTimeEarnings;
    return !earnings.IsEmpty() && !_offline->ShouldShowPopup(earnings) && !hasOpenPopup();
}

void AddOfflineTimeRessources::closePopup() {
    if (_currentPopup) _popups->RemovePopup(*_currentPopup);
}

void AddOfflineTimeRessources::leave() {
    // The popup's OnClose is among these subscriptions. Clearing them first keeps closePopup()
    // from starting a check that could open another popup.
    _occasions.clear();
    StopRoutines();
    closePopup();
}
