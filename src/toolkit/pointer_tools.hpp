/*
 * Two small helpers for positions on the screen: one tests what the interface has under the
 * pointer, the other makes pixels independent of the resolution.
 */
#pragma once
#include "engine/core/application.hpp"
#include "engine/ui/interface.hpp"
#include "input_handler.hpp"

// Checks whether the pointer is over an element of its own canvas.
class PointerOverUIChecker : public engine::Component {
public:
    void Construct(const InputHandler& input, const engine::Interface& interface) {
        _input = &input;
        _interface = &interface;
    }

    // While the component is off, the answer is false without a hit test.
    bool IsPointerOverUI() const {
        const auto isOwn = [&](const engine::Hit& hit) { return hit.Where->IsWithin(Owner()); };
        return IsOn() && std::ranges::any_of(_interface->Under(_input->SinglePointerPosition()), isOwn);
    }

private:
    const InputHandler* _input = nullptr;
    const engine::Interface* _interface = nullptr;
    DESCRIBE(PointerOverUIChecker, ())
};

// Converts pixels to shares of the screen.
class DeviceService {
public:
    explicit DeviceService(const engine::Screen& screen) : _screen(screen) {}

    // On a screen of 1920 x 1080, (960, 270) becomes (0.5, 0.25).
    glm::vec2 normalizeScreenSpaceVector2(glm::vec2 pixels) const { return pixels / glm::vec2(_screen.Size); }

private:
    const engine::Screen& _screen;
};
