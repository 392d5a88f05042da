#pragma once
#include "engine/motion/tween.hpp"
#include "engine/sound/mixer.hpp"
#include "requests.hpp"
#include "shell/conditions/condition.hpp"

namespace engine {
class Animator;
class Button;
class Rect;
}
class Celebrations;
class ISoundService;
class MessagingService;

// A tab of a notification column. It slides in, rests for a while, and slides back until only a strip is visible. A tap
// shows it again and activates it. Another component on its node decides what it shows and opens.
class GameNotification : public engine::Component {
public:
    void Construct(const NotificationsData::Entry& request, NotificationsData& requests, ISoundService& sounds,
                   MessagingService& messages, const Celebrations& celebrations);
    void BeginHidden() { _playShowAnimationAtStart = false; }  // only its strip appears

    const NotificationData& GetNotificationData() const { return *_request; }

    void startShowAnimation();
    void startHideAnimation();
    void startDestructAnimation();  // afterwards the column removes the tab and its request
    void KeepOut(bool isWanted);    // while this is true, the tab does not hide
    void deconstruct() { OnDeconstructing(); }

    engine::Event<> OnNotificationActivated, OnDeconstructing;

protected:
    virtual void initView() {}
    virtual void doShowAnimation() = 0;
    virtual void doHideAnimation() = 0;
    virtual void doDestructAnimation() = 0;

private:
    void OnStart() override { Start(delayedInit()); }
    void OnFrame(float seconds) override;
    engine::Routine delayedInit();
    void handleClick();
    void triggerNotificationAction();
    void followRequest();

    engine::Ref<engine::Button> _button;
    engine::SoundName _audioClip;
    float _displayTime = 2;
    bool _destroyAfterActivation = false;
    bool _playShowAnimationAtStart = true;
    bool _leavesWithRequest = false;  // false: it stays when its request is withdrawn

    NotificationsData::Entry _request;
    NotificationsData* _requests = nullptr;
    ISoundService* _sounds = nullptr;
    MessagingService* _messages = nullptr;
    const Celebrations* _celebrations = nullptr;
    enum class Stage {
        Staying,   // hides when its display time is over
        KeptOut,   // does not hide
        Used,      // is removed when its display time is over
        Withdrawn  // its request was withdrawn, so it cannot be shown again
    };
    Stage _stage = Stage::Staying;
    float _timer = 0;  // seconds of its display time that are left
    DESCRIBE(GameNotification,
             (_button, _audioClip, _displayTime, _destroyAfterActivation, _playShowAnimationAtStart, _leavesWithRequest,
              OnNotificationActivated, startShowAnimation, startHideAnimation, deconstruct))
};

// A tab that slides. The pivot of its container is at the left end, and its anchor at the edge of the screen.
class TweenAnimatedNotification : public GameNotification {
public:
    enum class Side { Right, Left };
    BOOST_DESCRIBE_NESTED_ENUM(Side, Right, Left)
    static constexpr float SHOWN_OFFSET = 20;  // canvas units of a tab on the right side that stay beyond the edge

    void Construct(engine::Tweens& tweens) { _tweens = &tweens; }

private:
    void OnLateFrame(float) override;  // a shown tab stays at the edge when its width changes with the orientation
    void initView() override;
    void doShowAnimation() override;
    void doHideAnimation() override;
    void doDestructAnimation() override;
    float shownPosition() const;
    float activationPosition() const;
    void slideTo(float x, engine::Callback<> onArrival = {});

    engine::Ref<engine::Rect> _container;
    float _animationDuration = 1;
    float _displayedSizeOnHiddenState = 75;
    Side _animationSide = Side::Right;
    engine::Tweens* _tweens = nullptr;
    engine::Tween _currentTween;
    std::optional<float> _shownAt;  // its place, from the beginning of its way out until it begins to hide
    DESCRIBE(TweenAnimatedNotification, (_container, _animationDuration, _displayedSizeOnHiddenState, _animationSide),
             GameNotification)
};

// A tab that is moved by an animator with the switch "Display" and the trigger "Destroy". The animation of that trigger
// must call "deconstruct" at its end.
class AnimatorAnimatedNotification : public GameNotification {
    void doShowAnimation() override;
    void doHideAnimation() override;
    void doDestructAnimation() override;

    std::optional<engine::Ref<engine::Animator>> _animator;
    DESCRIBE(AnimatorAnimatedNotification, (_animator), GameNotification)
};

// Fulfilled for a moment when the player taps a tab of a certain type.
class NotificationActivatedCondition : public Condition {
public:
    void Construct(MessagingService& messages) { _messages = &messages; }

private:
    void Activate() override;

    NotificationType _type = NotificationType::Unset;
    MessagingService* _messages = nullptr;
    DESCRIBE(NotificationActivatedCondition, (_type), Condition)
};
