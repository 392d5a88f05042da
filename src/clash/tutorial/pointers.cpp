/*
 * Moves the pointers of the fight lessons between two points. A drag runs in cycles: setUp waits
 * until tryCycle finds both positions, tryCycle starts one tween sequence, and the end of that
 * sequence calls repeat, which tries the next cycle or falls back to setUp. The trail of dots gets
 * its path from the same wayOfDrag as the hand. Independently of this, a fade follows mouse and
 * touch input, and a card picture follows the cards in the player's hand.
 */
#include "pointers.hpp"

#include <glm/geometric.hpp>

#include "engine/core/application.hpp"
#include "engine/motion/polyline.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/tremble.hpp"

static engine::Polyline wayOfDrag(const glm::vec3& from, const std::optional<engine::Ref<engine::Node>>& bend,
                                  const glm::vec3& to) {
    std::vector<glm::vec3> points{from};
    if (bend) points.push_back((*bend)->Position());
    points.push_back(to);
    return {points, engine::Polyline::Kind::Smooth};
}

void TutorialDragFingerController::Construct(ScreenPositionsRepository& positions, engine::Tweens& tweens,
                                             engine::Screen& screen) {
    _positions = &positions;
    _tweens = &tweens;
    // A resize can move the screen positions, so a running cycle starts afresh. Stopping comes
    // first, or the old tween would go on beside the new one.
    Keep(screen.OnResized.Subscribe([this] {
        if (!IsOn()) return;
        OnDisabled();
        OnEnabled();
    }));
}

void TutorialDragFingerController::OnEnabled() { _settingUp = Start(setUp()); }

void TutorialDragFingerController::OnDisabled() {
    _settingUp.Stop();
    _currentTween.Kill();
}

engine::Routine TutorialDragFingerController::setUp() {
    constexpr double retrySeconds = 0.1;
    _targetTransform->SetActive(false);
    do {
        co_await engine::Seconds(retrySeconds);
    } while (!tryCycle());
}

// Reads the positions again for every cycle, because they may have moved.
bool TutorialDragFingerController::tryCycle() {
    constexpr float restSeconds = 0.3f;
    if (StartPosition.empty()) StartPosition = KeyOf(_defaultStartPosition);
    if (EndPosition.empty()) EndPosition = KeyOf(_defaultEndPosition);
    glm::vec3 start{0};
    glm::vec3 end{0};
    try {
        // Both points are read before the target is touched, so a lookup that throws out_of_range
        // leaves the target as it was.
        start = pointOf(StartPosition) + _startPosOffset;
        end = pointOf(EndPosition) + _endPosOffset;
    } catch (const std::out_of_range& error) {
        engine::LogError(std::string("Failed to init tween. Retrying. Error: ") + error.what());
        return false;
    }
    _targetTransform->SetActive(true);
    _targetTransform->MoveTo(start);

    // With the default values the drag waits 0.3 + 2 * 0.1 = 0.5 seconds and takes 1.2. The hand
    // then pauses for 2 * (0.8 - 0.1 - 0.6) = 0.2 and returns in 0.3, which makes 2.2 seconds per
    // cycle.
    const float pauseShare = _fromTweenStartTimePercentage - _toTweenStartTimePercentage - _toTweenDurationPercentage;
    // The path is captured by value, because the tween still calls this after tryCycle has
    // returned.
    const auto go = [way = wayOfDrag(start, _bend, end)](engine::Node& hand, float share) {
        hand.MoveTo(way.At(share));
    };
    engine::Tween drag = engine::Progress(*_targetTransform, go, _totalDuration * _toTweenDurationPercentage);
    drag.After(restSeconds + _totalDuration * _toTweenStartTimePercentage).By(_toTweenEase);
    drag.Then([this] { _handAnimator->Set(_animatorParameterName, false); });
    engine::Tween back = engine::MoveTo(*_targetTransform, start, _totalDuration * _fromTweenDurationPercentage);
    back.After(_totalDuration * pauseShare).By(_fromTweenEase);
    back.Then([this] { _handAnimator->Set(_animatorParameterName, true); });

    _handAnimator->Set(_animatorParameterName, true);
    _currentTween = engine::Sequence({drag, back});
    _currentTween.Then({this, &TutorialDragFingerController::repeat});
    _tweens->Start(_currentTween);
    return true;
}

void TutorialDragFingerController::repeat() {
    if (!tryCycle()) _settingUp = Start(setUp());
}

glm::vec3 TutorialDragFingerController::pointOf(const std::string& key) const {
    return {_positions->GetPosition(key).ScreenPosition, 0};
}

void TutorialDragFingerPositionsSetter::OnCreated() {
    _fingerController->StartPosition = KeyOf(_fromScreenPositionKey) + _fromAddition;
    _fingerController->EndPosition = KeyOf(_toScreenPositionKey) + _toAddition;
}

void TrailOfDots::OnLateFrame(float) {
    const engine::Polyline way = wayOfDrag(_from->Position(), _bend, _to->Position());
    // Three dots stand at the shares 0.25, 0.5 and 0.75, so none covers an end. Without the casts
    // the integer division would give 0 for each dot.
    for (std::size_t index = 0; index < _dots.size(); ++index)
        _dots[index]->MoveTo(way.At(float(index + 1) / float(_dots.size() + 1)));
}

void FadeWhilePressed::OnFrame(float seconds) {
    constexpr float fadeSeconds = 0.15f;
    // Called ahead of the || below, whose short circuit would skip the counting of touch time
    // while the mouse button is held.
    const bool isTouched = isAnyFingerPlaying(seconds);
    const bool isPressed = _input->IsHeld(engine::MouseButton::Left) || isTouched;
    float& alpha = engine::CanvasGroup::In(Owner()).Alpha;
    alpha = std::clamp(alpha + (isPressed ? -seconds : seconds) / fadeSeconds, 0.f, 1.f);
}

bool FadeWhilePressed::isAnyFingerPlaying(float seconds) {
    bool isAny = false;
    for (const engine::Touch& finger : _input->Touches()) {
        Stay& stay = _stays[finger.Finger];
        const bool hasMoved = glm::distance(stay.Place, finger.Position) > engine::MaxTremble(*_screen);
        // Place changes only here, so even a slow slide adds up until it exceeds the tremble and
        // restarts the count.
        if (finger.Now == engine::Touch::Stage::Began || hasMoved) stay = {finger.Position};
        stay.Seconds += seconds;
        // There is no early return, because the time of every finger has to be counted in this
        // frame.
        isAny |= stay.Seconds < engine::LongStay;
    }
    return isAny;
}

void HandCardPicture::show() {
    const SFL::Clashes::Cards& hand = *_fight->CardHand;
    // An absent or empty slot leaves the former picture and cost in place.
    if (_slot >= std::ssize(hand) || !hand[_slot]) return;
    _unit->Sprite = hand[_slot]->UnitData->Image;
    _cost->SetText(std::to_string(hand[_slot]->UnitCreationData.Manacost));
}
