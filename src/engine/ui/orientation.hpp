#pragma once
#include "engine/core/event.hpp"
#include "engine/core/object.hpp"

namespace engine {

class Screen;

enum class Orientation { Landscape, Portrait };

// Tells how the screen lies and how large it is. A phone is held upright for good; a window can take any shape.
class OrientationStateChecker : public Object {
public:
    explicit OrientationStateChecker(Screen& screen);

    static constexpr float TabletThreshold = 9.5f;  // inches

    Orientation CurrentOrientation() const { return _orientation; }  // a square stands upright
    float AspectRatio() const;                                       // of width to height
    float DiagonalSize() const { return _diagonalSize; }             // inches
    bool IsTabletSize() const { return _diagonalSize >= TabletThreshold; }

    Event<> OnDeviceOrientationChange, OnDeviceSizeChange;

private:
    void check();

    const Screen& _screen;
    Orientation _orientation{};
    float _diagonalSize = 0;
    Subscription _resizing;
};

}
