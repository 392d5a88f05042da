/*
 * Runs the confirmation of a power-up. The free button and the diamond button both lead to
 * onSubmit, which calls the subclass's use() and closes the popup only if that succeeds. OnFrame
 * decides which of the two buttons is visible.
 */
#include "use_manager_popup.hpp"

#include "foundation/messaging_service.hpp"
#include "shop/membership.hpp"
#include "shop/power_ups.hpp"
#include "wording.hpp"

void UseManagerPopup::Construct(PowerUpService& powerUps, const VIPService& vip, MessagingService& messages) {
    _powerUps = &powerUps;
    _vip = &vip;
    _diamondCostsButton->Deal = [this] { return onSubmit(); };
    _useButton->OnClick.Add([this] {
        if (!onSubmit()) _useButton->Refuse();
    });
    OnUsed.Add([&messages] { messages.Broadcast(GeneralEvents::PopupCollectButtonTaped); });
    OnCancel.Add([&messages] { messages.Broadcast(GeneralEvents::PopupCloseButtonTaped); });
}

// Updated in every frame: the uses left change at midnight, and with the VIP level.
void UseManagerPopup::OnFrame(float) {
    if (IsClosed()) return;
    const UseOffer offer = _powerUps->OfferFor(_usageType);
    _useButton->Owner().SetActive(offer.Diamonds == 0);
    _diamondCostsButton->Owner().SetActive(offer.Diamonds > 0);
    _diamondCostsButton->SetCosts(offer.Diamonds);
    // `_shownUses` starts empty, which differs from any number, so the first frame writes the text
    // even if 0 uses are left.
    if (std::exchange(_shownUses, offer.UsesLeft) == offer.UsesLeft) return;
    const TextId line = offer.UsesLeft > 0 ? Counted("uses.left", offer.UsesLeft) : TextId{"uses.none"};
    _usesText->Show(line, _vip->Level(), offer.UsesLeft);
}

bool UseManagerPopup::onSubmit() {
    // The closed check comes first, so a late click cannot reach use() and take the price again.
    if (IsClosed() || !use()) return false;
    StartOutAnimation();
    OnUsed();
    return true;
}
