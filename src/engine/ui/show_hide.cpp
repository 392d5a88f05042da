#include "show_hide.hpp"

namespace engine {

void ShowHide::Construct(const Design& design, Tweens& tweens) {
    _performer.emplace(*this, design, tweens);
    if (IsHiddenAtFirst || !Owner().IsSwitchedOn()) enter(Stage::Hidden);
}

// A sheet that has never been shown lies outside the screen, too, because pointing hands follow its buttons.
void ShowHide::OnCreated() {
    if (_stage != Stage::Hidden) return;
    poseAsLeft();
    Alpha = 0;
}

void ShowHide::Show() {
    if (!IsVisible() && beginShowing()) _performer->Play(In.Get(), {this, &ShowHide::endShowing});
}

void ShowHide::Hide() {
    if (IsVisible() && beginHiding()) _performer->Play(Out.Get(), {this, &ShowHide::endHiding});
}

void ShowHide::ShowAtOnce() {
    if (_stage != Stage::Showing && (IsVisible() || !beginShowing())) return;
    _performer->Pose(In.Get());
    endShowing();
}

void ShowHide::HideAtOnce() {
    if (_stage != Stage::Hiding && (!IsVisible() || !beginHiding())) return;
    _performer->Stop();
    endHiding();
}

// beginShowing and beginHiding return false if a listener has changed the direction meanwhile.
bool ShowHide::beginShowing() {
    if (_stage == Stage::Hidden) poseAsLeft();  // for a clip In that starts from these values
    enter(Stage::Showing);
    OnShowing();
    return _stage == Stage::Showing;
}

bool ShowHide::beginHiding() {
    enter(Stage::Hiding);
    OnHiding();
    return _stage == Stage::Hiding;
}

// Takes the values that Out leaves, and is opaque unless Out fades it.
void ShowHide::poseAsLeft() {
    Alpha = 1;
    _performer->Pose(Out.Get());
}

void ShowHide::endShowing() {
    enter(Stage::Shown);
    OnShown();
}

void ShowHide::endHiding() {
    enter(Stage::Hidden);
    OnHidden();
}

void ShowHide::enter(Stage stage) {
    _stage = stage;
    if (stage != Stage::Shown) IsInteractable = CatchesPointer = IsVisible();
    if (stage == Stage::Hiding && CoversUntilHidden) CatchesPointer = true;
    if (stage == Stage::Hidden) Alpha = 0;
    if (stage == Stage::Hidden && !StaysActive) Owner().SetActive(false);
    if (stage == Stage::Showing) Owner().SetActive(true);
}

}
