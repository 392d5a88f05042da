/*
 * Plays the opening of a chest as a chain of taps and timers. ChestClicked starts the swelling;
 * then a timer or a second tap bursts the chest, and the animation's OnOpen event starts the
 * routine that deals one card for each reward. Later taps turn the cards in the order in which
 * they were dealt, and a last tap closes the popup. Init must run before the first tap, because it
 * supplies the rewards and connects that event.
 */
#include "chest_opening.hpp"

#include "military/chests/fight_reward_database.hpp"
#include "shell/sound_service.hpp"
#include "shell/texts/wording.hpp"
#include "shop/reward_views/reward_looks.hpp"

namespace SFL::Inventory {

void RewardCardViewControl::Construct(const RewardLooks& looks, engine::Tweens& tweens) {
    _looks = &looks;
    _tweens = &tweens;
}

// A kind of reward without a template leaves the icon as it was. The exciting frame is not set
// back either, so a card serves for one reward.
void RewardCardViewControl::Init(const ChestOpeningReward& reward) {
    if (const RewardTemplate* look = _looks->Templates().GetTemplateOf(reward.Kind))
        _iconImage->Sprite = look->RewardImage;
    _amountText->SetText(reward.Amount);
    _nameText->Show(Counted("reward.kind." + engine::NameOf(reward.Kind), reward.Value));
    _isExciting = reward.IsExciting;
    _glowImage->Tint = _isExciting ? _excitingColor : _normalColor;
    if (_isExciting) _frameImage->Sprite = _excitingFrame;
}

void RewardCardViewControl::Show(glm::vec2 from, glm::vec2 to) {
    using engine::Rect;
    Rect& rect = Rect::In(Owner());
    rect.SetAnchoredPosition(from);
    // The tween is kept so that MoveTo can end it when the layout changes during the flight.
    _flight = ChangeTo(rect, &Rect::AnchoredPosition, &Rect::SetAnchoredPosition, to, _flightSeconds)
                  .By(engine::Ease::BackOut);
    _tweens->Start(_flight);
    _motion->PlayClip(*_scaleIn);
}

void RewardCardViewControl::MoveTo(glm::vec2 place) {
    // A flight that went on would overwrite the new place in the next frames.
    _flight.Kill();
    engine::Rect::In(Owner()).SetAnchoredPosition(place);
}

void RewardCardViewControl::Turn() {
    // The flag is set before the clip starts, so firstCoveredCard passes over this card at once,
    // even while it is still turning.
    if (std::exchange(_isTurned, true)) return;
    if (_isExciting) Owner().SetIndex(0);  // draws the card behind its neighbours, so that its rays do not cover them
    _motion->PlayClip(_isExciting ? *_excitingTurn : *_turn);
    OnIsTurned();
}

void ChestOpeningAnimation::Construct(ISoundService& sounds, engine::Tweens& tweens) {
    _sounds = &sounds;
    _tweens = &tweens;
}

void ChestOpeningAnimation::StartOpening(float timeBeforeOpen, const std::string& chestId) {
    const auto effects = std::ranges::find(_particles, chestId, &ParticleData::ChestId);
    if (effects != _particles.end()) _currentParticleData = *effects;
    // Must be set before the timer can fire, because FinishOpening does nothing while it is false.
    _isSwelling = true;
    _finishing = Start(finishAfter(timeBeforeOpen));
    ZoomIn();
    _sounds->PlayInstancedSound(_bellsOpeningSound);
    _sounds->PlayInstancedSound(_chorusOpeningSound);
    _pebblesOpeningSound->PlaySound();
    for (const engine::Ref<engine::Node>& effect : _currentParticleData.OnOpening) effect->SetActive(true);
    OnOpening();
}

engine::Routine ChestOpeningAnimation::finishAfter(float seconds) {
    co_await engine::Seconds(seconds);
    // StopSwelling stops whatever this handle refers to. It is cleared first, so that the routine
    // does not stop itself in the middle of FinishOpening.
    _finishing = {};
    FinishOpening();
}

void ChestOpeningAnimation::StopSwelling() {
    // The burst, the closing of the popup and OnDisabled can each lead here; only the first of
    // them finds the flag set and cleans up.
    if (!std::exchange(_isSwelling, false)) return;
    _finishing.Stop();
    _sounds->StopSound(_bellsOpeningSound);
    _sounds->StopSound(_chorusOpeningSound);
    if (_pebblesOpeningSound) _pebblesOpeningSound->StopSound();
    for (const engine::Ref<engine::Node>& effect : _currentParticleData.OnOpening)
        if (effect) effect->SetActive(false);
}

void ChestOpeningAnimation::OnDisabled() { StopSwelling(); }

void ChestOpeningAnimation::FinishOpening() {
    // The timer and an early tap both end here, and the first one wins. If the popup was closed
    // during the swelling, the flag is already false and OnOpen is not raised.
    if (!_isSwelling) return;
    StopSwelling();
    ZoomOut();
    _openChest->SetActive(true);
    _closedChest->SetActive(false);
    _sounds->PlayInstancedSound(_chestOnOpenSound);
    _sounds->PlayInstancedSound(_explosionOnOpenSound);
    for (const engine::Ref<engine::Node>& effect : _currentParticleData.OnOpen) effect->SetActive(true);
    OnOpen();
}

void ChestOpeningAnimation::zoom(glm::vec3 scale, engine::Colour shade, float seconds, engine::Ease scaling,
                                 engine::Ease shading) {
    // An early tap bursts the chest while it still grows. Two pairs of tweens would then compete
    // for the same scale and tint.
    _scaling.Kill();
    _shading.Kill();
    _scaling = ScaleTo(Owner(), scale, seconds).By(scaling);
    _shading = ChangeTo(*_darkForegroundImage, &engine::Graphic::Tint, shade, seconds).By(shading);
    _tweens->Start(_scaling);
    _tweens->Start(_shading);
}

// Call this once for each popup: it adds handlers, and a second onOpen handler would deal the
// cards twice.
void ChestOpeningControl::Init(std::vector<ChestOpeningReward> rewards, const Clashes::FightRewardData& look,
                               float timeBeforeOpen) {
    _rewards = std::move(rewards);
    _chestId = look.Id;
    _timeBeforeOpen = timeBeforeOpen;
    // Lets the first tap count at once. From 0, taps would be ignored until _clickDelay has
    // passed.
    _timeSinceLastClick = _clickDelay;
    _chestClosedImage->Sprite = look.Image;
    _chestOpenedImage->Sprite = look.ImageOpen;
    _name->Show(look.NameId);
    _chestOpeningAnimation->OnOpen.Add({this, &ChestOpeningControl::onOpen});
    OnClose.Add({_chestOpeningAnimation.Get(), &ChestOpeningAnimation::StopSwelling});
}

// Done is derived and never stored. With three cards, two of them turned, the step is Turning;
// after the third it is Done. While cards are still being dealt it stays Dealing, even if those on
// the table are all turned. Without rewards it is Done as soon as dealing ends.
ChestOpeningControl::Step ChestOpeningControl::CurrentStep() const {
    return _step == Step::Turning && !firstCoveredCard() ? Step::Done : _step;
}

void ChestOpeningControl::ChestClicked() {
    if (_timeSinceLastClick < _clickDelay) return;
    _timeSinceLastClick = 0;
    switch (CurrentStep()) {
        case Step::Closed:
            _step = Step::Opening;
            _chestOpeningAnimation->StartOpening(_timeBeforeOpen, _chestId);
            break;
        case Step::Opening:
            _chestOpeningAnimation->FinishOpening();
            break;
        case Step::Dealing:  // when the chest bursts during a tap, that tap must not close the popup
        case Step::Turning:
            if (RewardCardViewControl* card = firstCoveredCard()) card->Turn();
            break;
        case Step::Done:
            StartOutAnimation();
            break;
    }
}

void ChestOpeningControl::OnFrame(float seconds) {
    _timeSinceLastClick += seconds;
    // Compares addresses, since layout() returns a reference to an entry of one of the two lists.
    // _places is null until dealing starts, so nothing is arranged before that.
    if (_places && _places != &layout()) follow(layout());
}

void ChestOpeningControl::onOpen() {
    _step = Step::Dealing;
    Start(deal());
}

engine::Routine ChestOpeningControl::deal() {
    // Sets _places, which placeOf needs for the first card.
    follow(layout());
    for (const ChestOpeningReward& reward : _rewards) {
        co_await engine::Seconds(_dealDelay);
        // Read again for each card, because the screen may have been turned during the delay.
        const glm::vec2 chest = engine::Rect::In(*_cardsAnchor).FromPixels(_chestOpenedImage->Owner().Position());
        RewardCardViewControl& card = _rewardCardViewControlPrefab.Create(*_cardsAnchor);
        card.Init(reward);
        // The card is not in the list yet, so the size is its index: the first card gets place 0.
        card.Show(chest, placeOf(_cards.size()));
        // Restarts the click delay, so that a tap right after the turn does not turn the next card
        // or close the popup.
        card.OnIsTurned.Add([this] { _timeSinceLastClick = 0; });
        _cards.push_back(&card);
    }
    _step = Step::Turning;
    _blurOutScreen->SetActive(true);
}

void ChestOpeningControl::follow(const CardPosition& places) {
    _places = &places;
    engine::Placement anchor = _cardsAnchor->Local();
    anchor.Scale = glm::vec3(places.Scale);
    _cardsAnchor->Place(anchor);
    for (std::size_t card = 0; card < _cards.size(); ++card) _cards[card]->MoveTo(placeOf(card));
    OnArranged();
}

// Returns the smallest layout with enough places. If there are more cards than the largest layout has places, several
// cards share a place.
const ChestOpeningControl::CardPosition& ChestOpeningControl::layout() const {
    const glm::vec2 room = engine::Rect::In(Owner()).Size();
    const std::vector<CardPosition>& layouts = room.x > room.y ? _wideCardPositions : _cardPositions;
    // Counts all rewards, not just the cards dealt so far, so the layout does not change while
    // dealing. With layouts for 3, 6 and 10 cards, 4 rewards get the one for 6.
    const auto hasRoom = [&](const CardPosition& places) { return places.Number >= std::ssize(_rewards); };
    const auto found = std::ranges::find_if(layouts, hasRoom);
    // If the list is empty, size() - 1 wraps around and at() throws.
    return found != layouts.end() ? *found : layouts.at(layouts.size() - 1);
}

RewardCardViewControl* ChestOpeningControl::firstCoveredCard() const {
    for (const engine::Ref<RewardCardViewControl>& card : _cards)
        if (!card->IsTurned()) return card.Get();
    return nullptr;
}

void TapChestText::OnFrame(float seconds) {
    const ChestOpeningControl::Step step = _chestOpeningControl->CurrentStep();
    // The exchange stores the new step and returns the old one; a change of step sets the time
    // back to 0.
    _timeRunning = std::exchange(_step, step) == step ? _timeRunning + seconds : 0;
    const bool isDue = _timeRunning >= _showAfterSeconds && _texts.contains(step);
    // The text is set only when the hint is about to appear. The check with contains keeps at()
    // from throwing for a step without a text.
    if (isDue && !_hint->IsVisible()) _text->Show(_texts.at(step));
    _hint->SetVisible(isDue);
}

}
