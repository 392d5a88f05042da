/*
 * Keeps the views of both hands in step with the fight's model, partly by reading it in every
 * frame and partly by events. When the card of a slot changes, CardSlotView removes the former
 * CardView, creates a new one and raises OnCardCreated. AttackerCardHandView answers by dealing
 * the card or by letting it glide from its former slot. During a drag a CardView hangs in the
 * fullscreen layer instead of its slot, and it returns when the drag ends.
 */
#include "cards.hpp"

#include "clash/scene/scene_information.hpp"
#include "foundation/config/unit_sections.hpp"
#include "toolkit/layout/screen_positions.hpp"

namespace SFL::Clashes {

void CardView::Construct(const CardSlotViewModel& slot, Battle& battle, CardDragService& drags, const UIInformation& ui,
                         const ConfigService& config, engine::Tweens& tweens) {
    _card = slot.GetCard();
    _pool = &battle.Attacker.ManaPool;
    _drags = &drags;
    _ui = &ui;
    _config = &config;
    _tweens = &tweens;
}

void CardView::OnCreated() {
    // The parent is remembered here, before any drag, because lift moves the card to another
    // parent and putBack must find the way back.
    _slotNode = Owner().Parent();
    _portraitImage->Sprite = _card->UnitData->Image;
    const auto frame = _frames.find(_config->GetUnitLevelData(_card->UnitData->Id)._quality);
    if (frame != _frames.end()) _frame->Sprite = frame->second;
    _manacostText->SetText(std::to_string(ManaCosts()));
    _levelText->SetParameters(_card->UnitCreationData.Level + 1);
    _cardDrag->StartDragging.Add({this, &CardView::lift});
    _cardDrag->EndDragging.Add({this, &CardView::putBack});
    // Sets the grey picture and the animator at once, so that the card does not wait for its first
    // frame to look right.
    OnFrame(0);
}

void CardView::OnFrame(float) {
    const bool isAffordable = _pool->GetCurrentMana() >= ManaCosts();
    const bool isOverArea = _cardDrag->IsDragging() && _drags->IsHoveringCardDropArea();
    _portraitImage->IsGrey = !isAffordable;
    _animator->Set("enoughMana", isAffordable);
    _animator->Set("dragged", _cardDrag->IsDragging());
    // Away from a drop area both flags are false. Over one, exactly one of them is true.
    _animator->Set("accepted", isOverArea && _drags->CanDrop());
    _animator->Set("refused", isOverArea && !_drags->CanDrop());
}

// Also used for draining. A running glide is stopped first, since it would go on pulling the card
// towards the slot. The card stops catching the pointer, so it does not cover what lies below it.
void CardView::lift() {
    _glide.Kill();
    _canvasGroup->CatchesPointer = false;
    Owner().SetParent(*_ui->FullscreenLayer, engine::Node::Keep::PlaceInWorld);
}

void CardView::putBack() {
    _canvasGroup->CatchesPointer = true;
    // The position is read before the parent changes, because the glide has to start where the
    // card was released.
    const glm::vec3 position = Owner().Position();
    Owner().SetParent(*_slotNode);
    GlideFrom(position);
}

void CardView::GlideFrom(const glm::vec3& position) {
    using engine::Rect;
    Owner().MoveTo(position);
    _glide = engine::ChangeTo(Rect::In(Owner()), &Rect::AnchoredPosition, &Rect::SetAnchoredPosition, {0, 0}, 0.2f);
    _tweens->Start(_glide);
}

void CardView::DestroyWithDrainAnimation() {
    lift();
    _animator->Trigger("drain");
}

void CardView::DestroyWithSmoke() {
    _smoke.Create(*_ui->FullscreenLayer).MoveTo(Owner().Position());
    DestroyCard();
}

float ManaWait::ShareLeft(int cost) const {
    if (Available >= cost) return 0;
    // Example without missing crystals: cost 3, 1 available, 5 unlocked, next mana in 1 s, 2 s per
    // mana. The refill takes 1 + 2 * 1 = 3 s of a span of 2 * 3 = 6 s, so 0.5 is left.
    const int toUnlock = std::max(cost - Unlocked, 0);
    const float refill = std::max(SecondsTillRegenerated + SecondsPerRegeneration * float(cost - Available - 1), 0.f);
    const float unlock = std::max(SecondsTillUnlocked + SecondsPerUnlock * float(toUnlock - 1), 0.f);
    const float span = unlock + SecondsPerRegeneration * float(cost);
    // A new crystal must still be filled, which adds one regeneration. With cost 5, 4 unlocked,
    // the next crystal in 6 s and 2 s per mana, this is 8 s of a span of 6 + 10 = 16 s, again 0.5
    // if the refill is not longer.
    const float unlockAndFill = unlock > 0 ? unlock + SecondsPerRegeneration : 0;
    return span > 0 ? std::clamp(std::max(refill, unlockAndFill) / span, 0.f, 1.f) : 0;
}

void CardManaTimerDisplay::Construct(const Battle& battle, const ConfigService& config,
                                     const Communication::GlobalFightParameters& parameters) {
    _pool = &battle.Attacker.ManaPool;
    // The two intervals are set once for the fight. OnFrame renews the other four values.
    _wait.SecondsPerUnlock = IntervalOfRate(config.ClashManaUnlockRate() * parameters.ManaUnlockModifier, config);
    _wait.SecondsPerRegeneration =
        IntervalOfRate(config.ClashManaRegenerationRate() * parameters.ManaRegenModifier, config);
}

void CardManaTimerDisplay::OnFrame(float) {
    _wait.Available = _pool->GetCurrentMana();
    _wait.Unlocked = _pool->GetCurrentUnlockedMana();
    _wait.SecondsTillRegenerated = _pool->SecondsTillNextManaRegenerated();
    _wait.SecondsTillUnlocked = _pool->SecondsTillNextManaUnlocked();
    _timerView->Fill = _wait.ShareLeft(_cardView->ManaCosts());
}

void CardSlotView::Construct(CardSlotViewModel& slot, ScreenPositionsRepository& positions) {
    _slot = &slot;
    _positions = &positions;
}

void CardSlotView::OnCreated() { Keep(_slot->GetCard().Watch({this, &CardSlotView::adjustToModelCard})); }

void CardSlotView::OnFrame(float) { _positions->AddPosition(_slot->GlobalBlockableID(), Owner()); }

void CardSlotView::adjustToModelCard() {
    // The slot lets go of the former view first. A drained card plays its animation outside the
    // slot, so it can overlap with its successor.
    if (CardView* former = std::exchange(_boundCard, {}).Get()) {
        if (_slot->LastCardGotDrained()) former->DestroyWithDrainAnimation();
        else former->DestroyCard();
    }
    if (!_slot->IsFilled()) return;
    _boundCard = &_cardTemplate.Create(Owner(), *_slot);
    OnCardCreated(_boundCard.Get());
}

void AttackerCardHandView::OnStart() {
    for (CardSlotViewModel& slot : _hand->CardSlots()) {
        CardSlotView& view = _slotTemplate.Create(Owner(), slot);
        view.Owner().Name = "Slot" + std::to_string(slot.Index + 1);
        view.OnCardCreated.Add([this, &slot](CardView* card) { welcome(*card, slot.GetCard()); });
        _cardSlots.push_back(&view);
    }
}

void AttackerCardHandView::welcome(CardView& view, const Card& card) const {
    // _shown is renewed in OnLateFrame, so until then it holds the former order. A card found at
    // index 2 glides from the third slot; one that is not found is new.
    const auto former = std::ranges::find(_shown, card);
    if (former == _shown.end()) view.Deal();
    else view.GlideFrom(_cardSlots.at(former - _shown.begin())->Owner().Position());
}

void CardbackTimerManager::OnStart() {
    Keep(_player->FastDraw.FastDrawAmount().Watch(
        [this] { _manaCostText->SetText(std::to_string(_player->FastDraw.CurrentManaCosts())); }));
}

void CardbackTimerManager::OnLateFrame(float) {
    const auto& slots = _player->CardHand.CardSlots();
    const auto empty = std::ranges::find(slots, false, &CardSlotViewModel::IsFilled);
    _cardbackTimer->SetActive(empty != slots.end());
    // With a full hand there is no place for the card back, so it stays hidden and is not moved.
    if (empty == slots.end()) return;
    _cardbackTimer->MoveTo(_attackerCardHandView->CardSlots().at(empty->Index)->Owner().Position());
}

void FastCardDrawView::Construct(Battle& battle, IBlockableService& blockables) {
    _battle = &battle;
    _blockables = &blockables;
}

void FastCardDrawView::DrawCard() {
    PlayerViewModel& player = _battle->Attacker;
    // A blocked control, a fight that is not running and a hand that cannot draw are passed over
    // silently. OnTooDear is raised only after these checks, when FastDraw itself refuses.
    if (_blockables->IsBlockableIDBlocked(GlobalBlockableID::ManaToCard)) return;
    if (!_battle->IsRunning() || !player.CardHand.CanDraw()) return;
    if (player.FastDraw.CanDraw()) player.FastDraw.DrawCard();
    else OnTooDear();
}

void DefenderCardHandView::OnStart() {
    // The text is filled once by hand, and HandChanged renews it afterwards.
    updateText();
    Keep(_hand->HandChanged.Subscribe({this, &DefenderCardHandView::updateText}));
}

void DefenderCardHandView::updateText() {
    _cardHandText->SetText(std::to_string(_hand->CurrentCardsNumber()) + "/" + std::to_string(_hand->MaxCardsNumber()));
}

}
