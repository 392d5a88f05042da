#include "pointers.hpp"

void TutorialDragFingerController::Construct(ScreenPositionsRepository& positions, engine::Tweens& tweens) {
    _positions = &positions;
    _tweens = &tweens;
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

// Each cycle reads the positions anew, for they may have moved.
bool TutorialDragFingerController::tryCycle() {
    constexpr float restSeconds = 0.3f;
    if (StartPosition.empty()) StartPosition = KeyOf(_defaultStartPosition);
    if (EndPosition.empty()) EndPosition = KeyOf(_defaultEndPosition);
    glm::vec3 start{0};
    glm::vec3 end{0};
    try {
        start = pointOf(StartPosition) + _startPosOffset;
        end = pointOf(EndPosition) + _endPosOffset;
    } catch (const std::out_of_range& error) {
        engine::LogError(std::string("Failed to init tween. Retrying. Error: ") + error.what());
        return false;
    }
    _targetTransform->SetActive(true);
    _targetTransform->MoveTo(start);

    const float pauseShare = _fromTweenStartTimePercentage - _toTweenStartTimePercentage - _toTweenDurationPercentage;
    engine::Tween drag = engine::MoveTo(*_targetTransform, end, _totalDuration * _toTweenDurationPercentage);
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
