#include "button.hpp"

#include <cmath>
#include <numbers>

#include "engine/core/assign.hpp"
#include "engine/core/world.hpp"
#include "interface.hpp"

namespace engine {

static constexpr float SinkSeconds = 0.06f, RiseSeconds = 0.12f, Lowering = 4;
static constexpr float ShakeSeconds = 0.3f, ShakeWidth = 10, Shakes = 3;

// Real seconds after a button has appeared, and after each early tap. What has been there for a second answers, but not
// to the next of the taps that a player makes once a second.
static constexpr double Rest = 0.97, MaxRest = 3;

template <class Change> static void changeMotion(Node& node, const Change& change) {
    Placement motion = node.Motion();
    change(motion);
    node.SetMotion(motion);
}

void Button::OnPointerDown(const Pointer&) {
    _wasPressedEarly = IsEarly();
    if (_wasPressedEarly) _restsFor = std::clamp(_shownFor + Rest, _restsFor, MaxRest);
    if (_wasPressedEarly || !CanBeUsed()) return;
    setDown(true);
    OnPress();
}

void Button::OnPointerClick(const Pointer&) {
    if (IsBlocked()) return Refuse();
    if (!isAccessible()) return;
    if (!IsInteractable()) {
        Refuse();
        return OnRefused();
    }
    if (_wasPressedEarly) return Refuse();
    OnTap();
    if (IsPlain || DipSeconds <= 0) click();
    else Start(clickAfterDip());
}

// The click comes after the button has sprung back. If a first tap has closed the button, sold it out, given it another
// effect or opened something over it by then, a second quick tap does nothing.
Routine Button::clickAfterDip() {
    const auto lookAtMiddle = [this] {
        const Rect& rect = Rect::In(Owner());
        return _interface->Under(rect.ToPixels() * glm::vec3(rect.LowerLeft() + rect.Size() / 2.f, 1));
    };
    const std::vector<Hit> before = lookAtMiddle();
    co_await RealSeconds(DipSeconds);
    const std::vector<Hit> now = lookAtMiddle();
    const Node* front = now.empty() ? &Owner() : now.front().Where;
    const bool isCovered = !front->IsWithin(Owner()) && std::ranges::count(before, front, &Hit::Where) == 0;
    if (CanBeUsed() && !isCovered && !IsEarly()) click();
}

void Button::AppearAnew() {
    _shownFor = 0;
    _restsFor = Rest;
}

bool Button::IsEarly() const {
    const bool wasOff = _lastFrame < Owner().GetWorld().Clock().Frame - 1;
    return IgnoresEarlyTaps && (wasOff || _shownFor < _restsFor);
}

// A button that is switched off and on within a frame, as by a new layout, has been there all the time.
void Button::OnFrame(float) {
    if (!IgnoresEarlyTaps) return;
    const Time& clock = Owner().GetWorld().Clock();
    const bool wasOff = std::exchange(_lastFrame, clock.Frame) < clock.Frame - 1;
    if (wasOff || !IsInteractable() || isHidden()) AppearAnew();
    else _shownFor += clock.RealStep;
}

bool Button::isHidden() const {
    for (const Rect* rect = Rect::Of(Owner()); rect; rect = rect->Above())
        if (const auto& group = rect->Has.Group; group && group->IsOn())
            if (!group->IsInteractable || group->Alpha <= 0) return true;
    return false;
}

void Button::OnDisabled() {
    setDown(false);
    StopRoutines();
}

void Button::setDown(bool isDown) {
    if (IsPlain || !Assign(_isDown, isDown)) return;
    showState();
    if (isDown) return dipTo(1, SinkSeconds, Ease::QuadOut);
    setDepth(1);  // makes even the shortest tap visible
    dipTo(0, RiseSeconds, Ease::BackOut);
}

void Button::showState() {
    if (IsPlain) return;
    const bool isOff = !IsInteractable() || IsBlocked();
    const bool hasContents = Contents && Contents.Get() != &Owner();
    if (Frame) Frame->Instead = isOff ? OffSprite : _isDown ? Frame->Variant("_down") : SpriteName();
    if (hasContents) changeMotion(*Contents, [&](Placement& motion) { motion.Position.y = _isDown ? -Lowering : 0; });
    if (isOff || Rect::In(Owner()).Has.Group) CanvasGroup::In(Owner()).IsGrey = isOff;
}

void Button::dipTo(float depth, float seconds, Ease ease) {
    _dip.Kill();
    _dip = ChangeTo(*this, &Button::_depth, &Button::setDepth, depth, seconds).By(ease).InRealTime();
    _tweens->Start(_dip);
}

void Button::setDepth(float depth) {
    _depth = depth;
    const float scale = std::lerp(1.f, DipScale, depth);
    changeMotion(Owner(), [&](Placement& motion) { motion.Scale = {scale, scale, 1}; });
}

void Button::Refuse() {
    if (IsPlain) return;
    _shake.Kill();
    _shake = Progress(*this, &Button::setShake, ShakeSeconds).By(Ease::Linear).InRealTime();
    _tweens->Start(_shake);
}

void Button::setShake(float share) {
    const float swing = share < 1 ? std::sin(share * Shakes * 2 * std::numbers::pi_v<float>) : 0;
    changeMotion(Owner(), [&](Placement& motion) { motion.Position.x = swing * ShakeWidth; });
}

void Toggle::Construct(const Design& design) {
    _performer.emplace(*this, design, *_tweens);
    if (!Group && Owner().Parent()) Group = Owner().Parent()->Get<ToggleGroup>();
    if (Group) Group->_toggles.push_back(this);
    switchNodes();
}

void Toggle::OnCreated() {
    Button::OnCreated();
    _performer->Pose(clip());
}

void Toggle::click() {
    const bool mustStay = _isChecked && Group && !Group->AllowsNone;
    if (!mustStay) SetChecked(!_isChecked);
    Button::click();
}

void Toggle::SetChecked(bool isChecked) {
    if (!Assign(_isChecked, isChecked)) return;
    const Ref<ToggleGroup> group = isChecked ? Group : nullptr;
    if (group)
        for (const Ref<Toggle>& other : group->toggles())
            if (other && other != this) other->SetChecked(false);
    switchNodes();
    if (IsOn()) _performer->Play(clip());
    else _performer->Pose(clip());
    OnChanged(isChecked);
    if (group && _isChecked) group->OnChosen(group->Chosen());
}

void Toggle::SetCheckedSilently(bool isChecked) {
    if (!Assign(_isChecked, isChecked)) return;
    if (isChecked && Group)
        for (const Ref<Toggle>& other : Group->toggles())
            if (other && other != this) other->SetCheckedSilently(false);
    switchNodes();
    _performer->Pose(clip());
}

void Toggle::switchNodes() {
    for (const Ref<Node>& node : _isChecked ? WhenUnchecked : WhenChecked)
        if (node) node->SetActive(false);
    for (const Ref<Node>& node : _isChecked ? WhenChecked : WhenUnchecked)
        if (node) node->SetActive(true);
}

std::vector<Ref<Toggle>> ToggleGroup::toggles() const {
    std::vector<Ref<Toggle>> toggles = _toggles;
    std::erase(toggles, nullptr);
    return toggles;
}

int ToggleGroup::Chosen() const {
    const std::vector<Ref<Toggle>> all = toggles();
    const auto checked = std::ranges::find_if(all, [](const Ref<Toggle>& each) { return each->IsChecked(); });
    return checked == all.end() ? -1 : checked - all.begin();
}

void ToggleGroup::Choose(int number) { toggles().at(number)->SetChecked(true); }

}
