#pragma once
#include "canvas.hpp"
#include "engine/motion/performer.hpp"

namespace engine {

// A part of the interface that comes and goes with its designed motion: a popup, a sheet, a hint. It is the canvas
// group of its node, and takes no taps from the moment in which it begins to hide. Asking for what it is already
// doing changes nothing; asking for the opposite turns it round, and the interrupted way tells of no end.
//     "ShowHide": { "In": "PopupIn", "Out": "PopupOut", "IsHiddenAtFirst": true }
class ShowHide : public CanvasGroup {
public:
    void Construct(const Design& design, Tweens& tweens);

    Ref<const Clip> In, Out;  // in real time; without one it comes or goes at once
    bool IsHiddenAtFirst = false;
    bool StaysActive = false;        // while it is hidden; else its node is switched off
    bool CoversUntilHidden = false;  // the second half of a double tap that closes it reaches nothing beneath

    Event<> OnShowing, OnShown, OnHiding, OnHidden;  // also when it is done at once

    void Show();
    void Hide();
    void ShowAtOnce();
    void HideAtOnce();
    void SetVisible(bool isVisible) { isVisible ? Show() : Hide(); }
    bool IsVisible() const { return _stage == Stage::Showing || _stage == Stage::Shown; }  // or on its way there
    bool IsMoving() const { return _stage == Stage::Showing || _stage == Stage::Hiding; }

private:
    enum class Stage { Hidden, Showing, Shown, Hiding };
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
