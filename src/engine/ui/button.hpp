#pragma once
#include "control.hpp"
#include "engine/motion/performer.hpp"
#include "image.hpp"
#include "pointers.hpp"

namespace engine {

// Dips under the finger, springs back, and then does its deed. While it is not interactable it is grey and shakes
// its head at a tap.
//     { "name": "Buy", "Image": { "Sprite": "frames/button_green" }, "children": [ { "name": "Face", ... } ],
//       "Button": { "Contents": "#Face", "OffSprite": "frames/button_off", "OnClick": { "#Shop": "Buy" } } }
class Button : public Control, public PressHandler {
public:
    void Construct(Tweens& tweens, const Interface& interface) {
        _tweens = &tweens;
        _interface = &interface;
    }

    Ref<Image> Frame;      // shows its "_down" frame while it is pressed, if there is one
    SpriteName OffSprite;  // for the frame while it is not interactable, in place of a grey one
    Ref<Node> Contents;    // lie lower while it is pressed
    float DipScale = 0.96f;
    float DipSeconds = 0.12f;  // of real time, from the tap to the click; 0 clicks at once
    bool IsPlain = false;      // never moves, turns grey or waits: a dim background, a tap anywhere

    Event<> OnPress;    // the finger comes down
    Event<> OnTap;      // it is lifted, and the click is on its way
    Event<> OnClick;    // unless the button could no longer be used by then, or was covered
    Event<> OnRefused;  // a tap while it is not interactable

    void Refuse();  // shakes

protected:
    void OnCreated() override { showState(); }
    void OnDisabled() override;
    void showState() override;
    virtual void click() { OnClick(); }

    Tweens* _tweens = nullptr;

private:
    void OnPointerDown(const Pointer&) override;
    void OnPointerSlid(bool isOver) override { setDown(isOver && CanBeUsed()); }
    void OnPointerUp(const Pointer&) override { setDown(false); }
    void OnPointerClick(const Pointer&) override;
    Routine clickAfterDip(glm::vec2 pixel);

    void setDown(bool isDown);
    void dipTo(float depth, float seconds, Ease ease);
    void setDepth(float depth);
    void setShake(float share);

    const Interface* _interface = nullptr;
    bool _isDown = false;
    float _depth = 0;  // 1 at the bottom of its dip
    Tween _dip, _shake;
    DESCRIBE(Button,
             (Frame, OffSprite, Contents, DipScale, DipSeconds, IsPlain, OnPress, OnTap, OnClick, OnRefused, Refuse),
             Control)
};

class ToggleGroup;

// A button that is checked or not: a switch, or one of the tabs of a group.
//     "Toggle": { "Group": "#Tabs", "WhenChecked": "#Paper", "WhenUnchecked": "#Wood", "OnChanged": { "#Page":
//     "SetShown" } }
class Toggle : public Button {
public:
    Toggle() { DipSeconds = 0; }
    void Construct(const Design& design);

    std::vector<Ref<Node>> WhenChecked, WhenUnchecked;  // switched on only then
    Ref<const Clip> Checking, Unchecking;               // of its knob; at first it stands at the end of one of them
    Event<bool> OnChanged;                              // after a change by the player or by code

    bool IsChecked() const { return _isChecked; }
    void SetChecked(bool isChecked);
    void SetCheckedSilently(bool isChecked);  // at once, and OnChanged does not tell of it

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

// Of the toggles that name it, or stand right beneath it, at most one is checked. The others hear of it first.
class ToggleGroup : public Component {
public:
    bool AllowsNone = false;  // a tap on the checked one unchecks it
    Event<int> OnChosen;      // by its number in the group

    int Chosen() const;  // -1 for none
    void Choose(int number);

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles() const;  // that still exist

    std::vector<Ref<Toggle>> _toggles;  // in the order of making
    DESCRIBE(ToggleGroup, (AllowsNone, OnChosen, Choose))
};

}
