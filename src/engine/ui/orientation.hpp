#pragma once
#include "engine/core/event.hpp"
#include "engine/core/object.hpp"

namespace engine {

class Screen;

enum class Orientation { Landscape, Portrait };

// Tells the orientation and the size of the screen. A phone stays upright; a window can have any shape.
class OrientationStateChecker : public Object {
public:
    explicit OrientationStateChecker(Screen& screen);

    static constexpr float TabletThreshold = 9.5f;  // inches

    Orientation CurrentOrientation() const { return _orientation; }  // a square counts as Portrait
    float AspectRatio() const;                                       // width divided by height
    float DiagonalSize() const { return _diagonalSize; }             // inches
    bool IsTabletSize() const;  // a device that does not tell its size counts as a phone

    Event<> OnDeviceOrientationChange, OnDeviceSizeChange;

private:
    void check();

    const Screen& _screen;
    Orientation _orientation{};
    float _diagonalSize = 0;
    Subscription _resizing;
};

}
