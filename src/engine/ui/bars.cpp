#include "bars.hpp"

#include <cmath>

#include "engine/core/assign.hpp"

namespace engine {

// Keeps the value between the ends. The result of 0 / 0 is not a number, and becomes the lower end.
static float between(float value, float min, float max) { return value > min ? std::min(value, max) : min; }

void Bar::Construct(Tweens& tweens) {
    _tweens = &tweens;
    SetValueAtOnce(_value);
}

void Bar::SetValue(float value) {
    value = between(value, 0, 1);
    if (Assign(_value, value)) play(runTo(value));
}

void Bar::SetValueAtOnce(float value) {
    _run.Kill();
    Fill->Fill = _value = between(value, 0, 1);
}

void Bar::WrapTo(float value) {
    _value = between(value, 0, 1);
    play(Sequence({runTo(1), ChangeTo(*Fill, &Image::Fill, 0, 0), runTo(_value)}).InRealTime());
}

void Bar::play(const Tween& run) {
    if (!_wasSeen || !IsOn()) return SetValueAtOnce(_value);
    _run.Kill();
    _tweens->Start(_run = run);
}

void Bar::OnDisabled() {
    if (Fill) SetValueAtOnce(_value);
}

void Slider::Construct() { SetValue(_value); }

void Slider::SetValue(float value) {
    value = between(IsWhole ? std::round(value) : value, _min, _max);
    const bool isNew = Assign(_value, value);
    showState();
    if (isNew) OnChanged(value);
}

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = std::max(min, max);
    SetValue(_value);
}

void Slider::OnDrag(const Pointer& pointer) {
    if (!CanBeUsed()) return;
    const Rect& track = Knob ? *(*Knob)->Above() : Rect::In(Owner());
    const float share = (track.FromPixels(pointer.Position).x - track.LowerLeft().x) / track.Size().x;
    SetValue(std::lerp(_min, _max, share));
}

void Slider::showState() {
    const float share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    if (Fill) (*Fill)->Fill = share;
    if (!Knob) return;
    Rect& knob = **Knob;
    knob.SetAnchorMin({share, knob.AnchorMin().y});
    knob.SetAnchorMax({share, knob.AnchorMax().y});
}

}
