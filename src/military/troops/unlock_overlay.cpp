#include "unlock_overlay.hpp"

#include "military/screen/card_view.hpp"
#include "military/services/military_service.hpp"

namespace SFL::MilitaryView {

void CardUnlockOverlayView::Init(const std::string& id) {
    _cardView->InitCard(id);
    _name->Show({_military->GetUnitDataByID(id)->UnitNameTextLocalizationKey});
    _reason->SetParameters(_military->GetUnlockLevelByID(id));
    _types->Init(id);
}

void CardUnlockOverlayView::FadeOut() {
    _animator->Trigger("FadeOut");
    Owner().DestroyAfter(_animator->ClipSeconds("Fading"));
}

std::vector<MilitaryCardData*> CardUnlockOverlayHandler::collectNewCards() const {
    std::vector<MilitaryCardData*> cards;
    for (MilitaryCardData* card : _military->Cards()) {
        if (*card->Unlocked || *card->UnlockableOverlaySeen) continue;
        if (_military->GetUnlockLevelByID(card->CardID) < 1) card->UnlockableOverlaySeen = true;
        else if (_military->IsCardUnlockable(card->CardID)) cards.push_back(card);
    }
    return cards;
}

engine::Routine CardUnlockOverlayHandler::present() {
    co_await engine::EndOfFrame();
    const std::vector<MilitaryCardData*> cards = collectNewCards();
    engine::Ref<CardUnlockOverlayView> overlay;
    for (MilitaryCardData* card : cards) {
        if (overlay) {
            co_await engine::Seconds(_timeBetweenAnimations);
            overlay->Owner().Destroy();
        }
        card->UnlockableOverlaySeen = true;
        overlay = &_overlayPrefab.Create(Owner());
        overlay->Init(card->CardID);
        while (!overlay->IsFinished()) co_await engine::NextFrame();
    }
    if (overlay) overlay->FadeOut();
}

}
