#pragma once
#include "rect.hpp"

namespace engine {

// Something of the interface that the player works. Without a picture of its own, its rectangle catches the pointer.
class Control : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Control = this; }

    float Reach = 96;        // however small it is, it catches the pointer in a rectangle so wide and high
    bool IsBlocked = false;  // it rests: it looks as ever, and answers nothing

    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);
    bool CanBeUsed() const { return _isInteractable && isAccessible(); }

protected:
    virtual void showState() {}
    bool isAccessible() const;  // it is on and not blocked, and no canvas group around it forbids its use

private:
    bool _isInteractable = true;
    DESCRIBE(Control, (Reach, _isInteractable, SetInteractable))
};

}
