#pragma once
#include "rect.hpp"

namespace engine {

// An element of the interface that the player can use. Its rectangle catches the pointer, even without a picture.
class Control : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Control = this; }

    float Reach = 96;  // least width and height of the area that catches the pointer, in canvas units

    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);
    // A blocked control cannot be used, even if it is interactable. Tutorials block controls for a while.
    bool IsBlocked() const { return _isBlocked; }
    void SetBlocked(bool isBlocked);
    bool CanBeUsed() const { return _isInteractable && isAccessible(); }

protected:
    virtual void showState() {}
    bool isAccessible() const;  // the control is on and not blocked, and every canvas group around it is interactable

private:
    bool _isInteractable = true, _isBlocked = false;
    DESCRIBE(Control, (Reach, _isInteractable, SetInteractable))
};

}
