#pragma once
#include "canvas.hpp"
#include "engine/motion/performer.hpp"

namespace engine {

// A part of the interface that appears and disappears with designed clips: a popup, a sheet, a hint. It is the canvas
// group of its node, and takes no taps from the moment in which it begins to hide. Show and Hide do nothing if that is
// already under way. Otherwise they reverse the motion, and the event for the end of the interrupted one is not raised.
//     "ShowHide": { "In": "PopupIn", "Out": "PopupOut", "IsHiddenAtFirst": true }
class ShowHide : public CanvasGroup {
public:
    void Construct(const Design& design, Tweens& tweens);

    Ref<const Clip> In, Out;  // play in real time; without a clip, the change is immediate
    bool IsHiddenAtFirst = false;
    bool StaysActive = false;  // while it is hidden; false: its node is then switched off
    // Catches taps while it hides, so that the second half of a double tap reaches nothing beneath it.
    bool CoversUntilHidden = false;

    Event<> OnShowing, OnShown, OnHiding, OnHidden;  // also raised if the change is immediate

    void Show();
    void Hide();
    void ShowAtOnce();
    void HideAtOnce();
    void SetVisible(bool isVisible) { isVisible ? Show() : Hide(); }
    bool IsVisible() const { return _stage == Stage::Showing || _stage == Stage::Shown; }  // also while it is appearing
    bool IsMoving() const { return _stage == Stage::Showing || _stage == Stage::Hiding; }

private:
    enum class Stage { Hidden, Showing, Shown, Hiding };
    void OnCreated() override;
    void poseAsLeft();
    bool beginShowing();
    bool beginHiding();
    void endShowing();
    void endHiding();
    void enter(Stage stage);

    Stage _stage = Stage::Shown;
    std::optional<Performer> _performer;
    DESCRIBE(ShowHide,
             (In, Out, IsHiddenAtFirst, StaysActive, CoversUntilHidden, OnShowing, OnShown, OnHiding, OnHidden, Show,
              Hide, ShowAtOnce, HideAtOnce, SetVisible),
             CanvasGroup)
};

}
