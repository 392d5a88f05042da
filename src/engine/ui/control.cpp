#include "control.hpp"

#include "canvas.hpp"
#include "engine/core/assign.hpp"

namespace engine {

void Control::SetInteractable(bool isInteractable) {
    if (Assign(_isInteractable, isInteractable)) showState();
}

void Control::SetBlocked(bool isBlocked) {
    if (Assign(_isBlocked, isBlocked)) showState();
}

bool Control::isAccessible() const {
    for (const Rect* rect = Rect::Of(Owner()); rect; rect = rect->Above())
        if (rect->Has.Group && rect->Has.Group->IsOn() && !rect->Has.Group->IsInteractable) return false;
    return IsOn() && !_isBlocked;
}

}
