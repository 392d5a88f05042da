#pragma once
#include "control.hpp"
#include "engine/motion/performer.hpp"
#include "image.hpp"
#include "pointers.hpp"

namespace engine {

// Shrinks under the finger, springs back, and then clicks. While it is blocked or not interactable it is grey, and
// shakes when it is tapped.
//     { "name": "Buy", "Image": { "Sprite": "frames/button_green" }, "children": [ { "name": "Face", ... } ],
//       "Button": { "Contents": "#Face", "OffSprite": "frames/button_off", "OnClick": { "#Shop": "Buy" } } }
class Button : public Control, public PressHandler {
public:
    void Construct(Tweens& tweens, const Interface& interface) {
        _tweens = &tweens;
        _interface = &interface;
    }

    Ref<Image> Frame;      // shows the sprite of the same name with "_down" while it is pressed, if there is one
    SpriteName OffSprite;  // the frame's sprite while it is not interactable; empty: the frame turns grey
    Ref<Node> Contents;    // are moved down a little while the button is pressed
    float DipScale = 0.96f;
    float DipSeconds = 0.12f;  // real seconds from the tap to the click; 0: clicks at once
    bool IsPlain = false;      // has no effects and clicks at once, as for a dim background
    // For what costs the player something. It refuses taps until it has been there for a moment, and for longer while
    // they go on, but never for more than three seconds. So nobody pays who taps on by habit when it appears.
    bool IgnoresEarlyTaps = false;

    Event<> OnPress;    // the finger was put down
    Event<> OnTap;      // the finger was lifted; the click follows after DipSeconds
    Event<> OnClick;    // not raised if the button was covered, or could not be used any more, after OnTap
    Event<> OnRefused;  // a tap while it is not interactable

    void Refuse();         // shakes the button
    void AppearAnew();     // for IgnoresEarlyTaps, after a tap has got another effect, as if this were another button
    bool IsEarly() const;  // a tap would now be ignored as an early one

protected:
    void OnCreated() override { showState(); }
    void OnDisabled() override;
    void showState() override;
    virtual void click() { OnClick(); }

    Tweens* _tweens = nullptr;

private:
    void OnPointerDown(const Pointer&) override;
    void OnPointerSlid(bool isOver) override { setDown(isOver && CanBeUsed() && !_wasPressedEarly); }
    void OnPointerUp(const Pointer&) override { setDown(false); }
    void OnPointerClick(const Pointer&) override;
    void OnFrame(float) override;
    bool isHidden() const;
    Routine clickAfterDip();

    void setDown(bool isDown);
    void dipTo(float depth, float seconds, Ease ease);
    void setDepth(float depth);
    void setShake(float share);

    const Interface* _interface = nullptr;
    bool _isDown = false;
    long _lastFrame = -1;                 // in which it was on
    double _shownFor = 0, _restsFor = 0;  // real seconds, without those that a slow machine skips
    bool _wasPressedEarly = false;
    float _depth = 0;  // 0 to 1: how far it has shrunk under the finger
    Tween _dip, _shake;
    DESCRIBE(Button,
             (Frame, OffSprite, Contents, DipScale, DipSeconds, IsPlain, IgnoresEarlyTaps, OnPress, OnTap, OnClick,
              OnRefused, Refuse),
             Control)
};

class ToggleGroup;

// A button that is checked or not: a switch, or one of the tabs of a group.
//     "Toggle": { "Group": "#Tabs", "WhenChecked": "#Paper", "WhenUnchecked": "#Wood",
//                 "OnChanged": { "#Page": "SetShown" } }
class Toggle : public Button {
public:
    Toggle() { DipSeconds = 0; }
    void Construct(const Design& design);

    std::vector<Ref<Node>> WhenChecked, WhenUnchecked;  // nodes that are switched on only in that state
    // Clips for the change; at first the toggle shows the last moment of one of them.
    Ref<const Clip> Checking, Unchecking;
    Event<bool> OnChanged;  // after a change by the player or by code

    bool IsChecked() const { return _isChecked; }
    void SetChecked(bool isChecked);
    void SetCheckedSilently(bool isChecked);  // without a clip, and without raising OnChanged

private:
    void OnCreated() override;
    void click() override;
    void switchNodes();
    const Clip* clip() const { return (_isChecked ? Checking : Unchecking).Get(); }

    bool _isChecked = false;
    Ref<ToggleGroup> Group;
    std::optional<Performer> _performer;
    DESCRIBE(Toggle, (WhenChecked, WhenUnchecked, Checking, Unchecking, OnChanged, _isChecked, Group, SetChecked),
             Button)
};

// Of the toggles that name this group, or are children of its node, at most one is checked. When another one is
// checked, the former one is unchecked first and raises its OnChanged.
class ToggleGroup : public Component {
public:
    bool AllowsNone = false;  // a tap on the checked toggle unchecks it
    Event<int> OnChosen;      // the index of the checked toggle in the group

    int Chosen() const;  // -1 for none
    void Choose(int number);

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles() const;  // those that still exist

    std::vector<Ref<Toggle>> _toggles;  // in the order of making
    DESCRIBE(ToggleGroup, (AllowsNone, OnChosen, Choose))
};

}
