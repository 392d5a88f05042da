#include "views.hpp"

#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/sound_service.hpp"

void GameNotification::Construct(const NotificationsData::Entry& request, NotificationsData& requests,
                                 ISoundService& sounds, MessagingService& messages) {
    _request = request;
    _requests = &requests;
    _sounds = &sounds;
    _messages = &messages;
    _button->OnClick.Add({this, &GameNotification::handleClick});
}

engine::Routine GameNotification::delayedInit() {
    co_await engine::NextFrame();
    initView();
    if (_leavesWithRequest) {
        Keep(_requests->OnChanged.Subscribe({this, &GameNotification::followRequest}));
        followRequest();
    }
    if (_isWithdrawn) co_return;
    if (_playShowAnimationAtStart || !_hideAllowed) {
        startShowAnimation();
        _sounds->PlayInstancedSound(_audioClip);
    } else {
        startHideAnimation();
    }
}

void GameNotification::startShowAnimation() {
    if (_isWithdrawn) return;
    doShowAnimation();
    _timer = _displayTime;
}

void GameNotification::startHideAnimation() {
    if (_hideAllowed && !_isWithdrawn) doHideAnimation();
}

void GameNotification::startDestructAnimation() {
    _timer = 0;  // otherwise the tab would be hidden instead of removed when the time is over
    doDestructAnimation();
}

void GameNotification::KeepOut(bool isWanted) {
    if (_hideAllowed != isWanted) return;
    _hideAllowed = !isWanted;
    if (isWanted) startShowAnimation();
    else startHideAnimation();
}

void GameNotification::OnFrame(float seconds) {
    if (_timer <= 0) return;
    _timer -= seconds;
    if (_timer > 0) return;
    if (_destroyAfterActivation && _activated) startDestructAnimation();
    else startHideAnimation();
}

void GameNotification::handleClick() {
    if (_isWithdrawn) return;
    startShowAnimation();
    triggerNotificationAction();
    _sounds->PlayInstancedSound(_audioClip);
}

void GameNotification::triggerNotificationAction() {
    OnNotificationActivated();
    _messages->Broadcast(GeneralEvents::NotificationActivated, *this);
    _activated = true;
}

void GameNotification::followRequest() {
    if (_isWithdrawn || _requests->Contains(*_request)) return;
    _isWithdrawn = true;
    startDestructAnimation();
}

void TweenAnimatedNotification::initView() { _container->SetAnchoredPosition({activationPosition(), 0}); }

void TweenAnimatedNotification::doShowAnimation() {
    slideTo(_animationSide == Side::Right ? SHOWN_OFFSET - _container->SizeDelta().x : 0);
}

void TweenAnimatedNotification::doHideAnimation() {
    const float strip = _displayedSizeOnHiddenState;
    slideTo(_animationSide == Side::Right ? -strip : strip - _container->SizeDelta().x);
}

void TweenAnimatedNotification::doDestructAnimation() {
    slideTo(activationPosition(), {this, &GameNotification::deconstruct});
}

float TweenAnimatedNotification::activationPosition() const {
    const float strip = _displayedSizeOnHiddenState;
    return _animationSide == Side::Right ? strip : -strip - _container->SizeDelta().x;
}

void TweenAnimatedNotification::slideTo(float x, engine::Callback<> onArrival) {
    using engine::Rect;
    _currentTween.Kill();
    _currentTween =
        ChangeTo(*_container, &Rect::AnchoredPosition, &Rect::SetAnchoredPosition, {x, 0}, _animationDuration);
    _tweens->Start(_currentTween.By(engine::Ease::QuadOut).Then(std::move(onArrival)));
}

void AnimatorAnimatedNotification::doShowAnimation() {
    if (_animator) (*_animator)->Set("Display", true);
}

void AnimatorAnimatedNotification::doHideAnimation() {
    if (_animator) (*_animator)->Set("Display", false);
}

void AnimatorAnimatedNotification::doDestructAnimation() {
    if (_animator) (*_animator)->Trigger("Destroy");
}

void NotificationActivatedCondition::Activate() {
    watch(_messages->Subscribe(GeneralEvents::NotificationActivated, [this](GameNotification& tab) {
        if (tab.GetNotificationData().Type == _type) pulse();
    }));
}
