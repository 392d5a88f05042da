#include "views.hpp"

#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/sound_service.hpp"

void GameNotification::Construct(const NotificationsData::Entry& request, NotificationsData& requests,
                                 ISoundService& sounds, MessagingService& messages, const Celebrations& celebrations) {
    _request = request;
    _requests = &requests;
    _sounds = &sounds;
    _messages = &messages;
    _celebrations = &celebrations;
    _button->OnClick.Add({this, &GameNotification::handleClick});
}

engine::Routine GameNotification::delayedInit() {
    co_await engine::NextFrame();
    initView();
    while (_celebrations->IsPlaying()) co_await engine::NextFrame();
    if (_leavesWithRequest) {
        Keep(_requests->OnChanged.Subscribe({this, &GameNotification::followRequest}));
        followRequest();
    }
    if (_stage == Stage::Withdrawn) co_return;
    if (_playShowAnimationAtStart || _stage == Stage::KeptOut) {
        startShowAnimation();
        _sounds->PlayInstancedSound(_audioClip);
    } else {
        startHideAnimation();
    }
}

void GameNotification::startShowAnimation() {
    if (_stage == Stage::Withdrawn) return;
    doShowAnimation();
    _timer = _displayTime;
}

void GameNotification::startHideAnimation() {
    if (_stage != Stage::KeptOut && _stage != Stage::Withdrawn) doHideAnimation();
}

void GameNotification::startDestructAnimation() {
    _timer = 0;  // otherwise the tab would be hidden instead of removed when the time is over
    doDestructAnimation();
}

void GameNotification::KeepOut(bool isWanted) {
    if (_stage == Stage::Withdrawn || (_stage == Stage::KeptOut) == isWanted) return;
    _stage = isWanted ? Stage::KeptOut : Stage::Staying;
    if (isWanted) startShowAnimation();
    else startHideAnimation();
}

void GameNotification::OnFrame(float seconds) {
    if (_timer <= 0) return;
    _timer -= seconds;
    if (_timer > 0) return;
    if (_stage == Stage::Used) startDestructAnimation();
    else startHideAnimation();
}

void GameNotification::handleClick() {
    if (_stage == Stage::Withdrawn) return;
    startShowAnimation();
    triggerNotificationAction();
    _sounds->PlayInstancedSound(_audioClip);
}

void GameNotification::triggerNotificationAction() {
    OnNotificationActivated();
    _messages->Broadcast(GeneralEvents::NotificationActivated, *this);
    if (_destroyAfterActivation && _stage != Stage::Withdrawn) _stage = Stage::Used;
}

void GameNotification::followRequest() {
    if (_stage == Stage::Withdrawn || _requests->Contains(*_request)) return;
    _stage = Stage::Withdrawn;
    startDestructAnimation();
}

void TweenAnimatedNotification::initView() { _container->SetAnchoredPosition({activationPosition(), 0}); }

void TweenAnimatedNotification::OnLateFrame(float) {
    if (!_shownAt || _shownAt == shownPosition()) return;
    _currentTween.Kill();
    _shownAt = shownPosition();
    _container->SetAnchoredPosition({*_shownAt, 0});
}

void TweenAnimatedNotification::doShowAnimation() {
    _shownAt = shownPosition();
    slideTo(*_shownAt);
}

void TweenAnimatedNotification::doHideAnimation() {
    _shownAt.reset();
    const float strip = _displayedSizeOnHiddenState;
    slideTo(_animationSide == Side::Right ? -strip : strip - _container->SizeDelta().x);
}

void TweenAnimatedNotification::doDestructAnimation() {
    _shownAt.reset();
    slideTo(activationPosition(), {this, &GameNotification::deconstruct});
}

float TweenAnimatedNotification::shownPosition() const {
    return _animationSide == Side::Right ? SHOWN_OFFSET - _container->SizeDelta().x : 0;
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
    keepWhileActive(_messages->Subscribe(GeneralEvents::NotificationActivated, [this](GameNotification& tab) {
        if (tab.GetNotificationData().Type == _type) pulse();
    }));
}
