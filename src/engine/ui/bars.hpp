#pragma once
#include "control.hpp"
#include "engine/motion/tween.hpp"
#include "image.hpp"
#include "pointers.hpp"

namespace engine {

// Shows a progress, 0 to 1, by the filled share of a picture. A change is animated only while the bar is visible.
class Bar : public Component {
public:
    void Construct(Tweens& tweens);

    Ref<Image> Fill;
    float Seconds = 0.3f;

    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueAtOnce(float value);
    void WrapTo(float value);  // for a new level: fills up, starts again at 0, and rises to the value

private:
    void OnStart() override { _wasSeen = true; }
    void OnDisabled() override;
    Tween runTo(float share) const { return ChangeTo(*Fill, &Image::Fill, share, Seconds).InRealTime(); }
    void play(const Tween& run);

    Tweens* _tweens = nullptr;
    float _value = 0;
    bool _wasSeen = false;
    Tween _run;
    DESCRIBE(Bar, (Fill, Seconds, _value, SetValue, SetValueAtOnce))
};

// A number within a range. The player sets it by dragging sideways, or with a tap.
class Slider : public Control, public PressHandler, public DragHandler {
public:
    void Construct();

    std::optional<Ref<Image>> Fill;
    std::optional<Ref<Rect>> Knob;  // moves from end to end of the rectangle above it
    bool IsWhole = false;           // only whole numbers
    Event<float> OnChanged;         // after a change by the player or by code

    float Value() const { return _value; }
    void SetValue(float value);  // limited to the range
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);

private:
    void OnPointerClick(const Pointer& pointer) override { OnDrag(pointer); }
    bool TakesDrag(glm::vec2 way) const override { return CanBeUsed() && std::abs(way.x) > std::abs(way.y); }
    void OnDrag(const Pointer& pointer) override;
    void showState() override;

    float _value = 0, _min = 0, _max = 1;
    DESCRIBE(Slider, (Fill, Knob, IsWhole, OnChanged, _value, _min, _max, SetValue), Control)
};

}
