/*
 * Lets the player give building material to the wonder. The opener button shows the popup, the
 * popup creates one button per tier from the configured amounts, and a button limits the player's
 * material to its tier and sends it through the WonderService. The buttons share the service's
 * state: while a donation is under way all of them are covered, but only the tapped one reloads
 * the season afterwards and then raises OnDonated.
 */
#include "donation.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/config/player_sections.hpp"
#include "profile/alias.hpp"
#include "season_cycle.hpp"
#include "shell/texts/wording.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "shop/daily_uses.hpp"
#include "wonder_service.hpp"

// Each amount is the upper border of a tier, and the next tier starts one above it: {10, 50} gives
// 1 to 10 as tier 0 and 11 to 50 as tier 1. The amounts must rise by at least 1, or a tier's
// smallest amount would exceed its largest.
std::vector<WonderDonateButton::AmountBorders> WonderDonateButton::TiersOf(const std::vector<double>& donationAmounts) {
    std::vector<AmountBorders> tiers;
    for (const double max : donationAmounts)
        tiers.push_back({tiers.empty() ? 1 : tiers.back().MaxBorder + 1, max, int(tiers.size())});
    return tiers;
}

void WonderDonateButton::Construct(const KingdomData& kingdom, WonderService& service, WonderRepository& repository,
                                   const AmountBorders& borders) {
    _material = &kingdom.TownBuildCurrencyAmount;
    _service = &service;
    _repository = &repository;
    _amountBorders = borders;
}

void WonderDonateButton::OnStart() {
    // With three heaps, tier 4 shows heap 2. Without heaps the index is -1 and the loop does
    // nothing.
    const int heap = std::min(_amountBorders.Tier, int(_heaps.size()) - 1);
    for (int i = 0; i < std::ssize(_heaps); ++i) _heaps[i]->SetActive(i == heap);
    // A donation may already be under way when the button starts, and its start event would be
    // missed.
    _overlay->SetActive(_service->IsDonating());

    _button->OnClick.Add({this, &WonderDonateButton::donate});
    Keep(_material->Watch({this, &WonderDonateButton::refresh}));
    Keep(_service->GetManagerUseData().Uses.Subscribe({this, &WonderDonateButton::refresh}));
    Keep(_service->OnDonatingStarted.Subscribe([this] { _overlay->SetActive(true); }));
    Keep(_service->OnDonatingFinished.Subscribe({this, &WonderDonateButton::onDonatingFinished}));
}

void WonderDonateButton::refresh() {
    // In a tier from 11 to 50, 7 gives 11, 30 gives 30 and 80 gives 50. So a player with too
    // little sees the tier's smallest amount, and canDonate keeps it from being sent.
    Amount = std::min(std::max(**_material, _amountBorders.MinBoder), _amountBorders.MaxBorder);
    _amountText->SetText(ToText(std::floor(*Amount)));  // rounded down, because the server counts whole numbers
    // Rounded up, so that a missing fraction still shows: with 10.4 of 11 the text says 1, not 0.
    const double missing = std::ceil(_amountBorders.MinBoder - **_material);
    _missingText->SetParameters(int(missing));
    _missingText->Owner().SetActive(missing > 0);
    _button->SetInteractable(canDonate());
}

bool WonderDonateButton::canDonate() const { return **_material >= _amountBorders.MinBoder && _service->AreUsesLeft(); }

void WonderDonateButton::donate() {
    if (!canDonate()) return;
    _animator->Set("IsSaving", true);
    _animator->Trigger("Tapped");  // a trigger, because the server may answer before the animator reads IsSaving
    // Must be set before Donate, because the finished event reaches every button and this flag
    // tells the sender apart, even if the answer comes during the call.
    _isSending = true;
    _service->Donate(Amount, _repository->GetWonder());
}

void WonderDonateButton::onDonatingFinished(bool hasArrived) {
    _overlay->SetActive(false);
    _animator->Set("IsLastSaveSuccessful", hasArrived);
    _animator->Set("IsSaving", false);
    // Read and cleared in one step, so that one donation leads to one reload. OnDonated waits
    // until that reload calls back.
    if (std::exchange(_isSending, false)) _repository->UpdateCurrentSeason({this, &WonderDonateButton::notifyDonated});
}

void WonderDonatePopup::Construct(WonderRepository& repository, const WonderService& service) {
    _wonder = &repository.GetWonder();
    _season = _wonder->CurrentSeason;
    _service = &service;
}

void WonderDonatePopup::OnStart() {
    for (const auto& tier : WonderDonateButton::TiersOf(_wonder->Config._donationAmounts))
        _donateButton.Create(*_donateButtonsHook, WonderDonateButton::AmountBorders(tier));
    Keep(_service->GetManagerUseData().Uses.Watch({this, &WonderDonatePopup::showUses}));
}

void WonderDonatePopup::OnFrame(float) {
    // Checked in each frame, because the season can end while the popup is open. Without a season
    // the popup closes as well.
    if (!_season || !_season->Running) StartOutAnimation();
}

void WonderDonatePopup::showUses() {
    const int left = _service->UsesLeft();
    _usesText->Show(left > 0 ? Counted("wonder.donate.uses", left) : TextId{"wonder.donate.uses.none"}, left);
}

void WonderDonatePopupCreatorButton::Construct(PopupHandler& popups, CommonPopups& commonPopups,
                                               const PlayerAliasViewModel& alias, const NavigationService& navigation,
                                               const WonderViewModel& viewModel) {
    _popups = &popups;
    _commonPopups = &commonPopups;
    _alias = &alias;
    _navigation = &navigation;
    _viewModel = &viewModel;
    _button->OnClick.Add({this, &WonderDonatePopupCreatorButton::onClick});
}

void WonderDonatePopupCreatorButton::OnFrame(float) {
    const WonderSeasonPtr& season = *_viewModel->CurrentSelectedSeason;
    _button->SetInteractable(season && season->Running);
}

void WonderDonatePopupCreatorButton::onClick() {
    // After choosing an alias the player has to tap again, as nothing here opens the popup later.
    if (!_alias->HasAlias()) {
        _navigation->OpenAccount();
        _commonPopups->ShowAdvice(Advice::ChooseAliasPopup);
    } else if (!_popup) {
        _popup = &_popups->Show(_popupPrefab);
    }
}
