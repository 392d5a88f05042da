#include "orientation.hpp"

#include <glm/geometric.hpp>

#include "engine/core/application.hpp"
#include "engine/core/assign.hpp"

namespace engine {

OrientationStateChecker::OrientationStateChecker(Screen& screen)
    : _screen(screen), _resizing(screen.OnResized.Subscribe({this, &OrientationStateChecker::check})) {
    check();
}

float OrientationStateChecker::AspectRatio() const { return float(_screen.Size.x) / _screen.Size.y; }

bool OrientationStateChecker::IsTabletSize() const { return _screen.Dpi > 0 && _diagonalSize >= TabletThreshold; }

void OrientationStateChecker::check() {
    const Orientation orientation = AspectRatio() > 1 ? Orientation::Landscape : Orientation::Portrait;
    const float diagonal = glm::length(glm::vec2(_screen.Size)) / _screen.DpiOrThatOfAPhone();
    const bool hasTurned = Assign(_orientation, orientation);
    const bool isResized = Assign(_diagonalSize, diagonal);
    if (hasTurned) OnDeviceOrientationChange();
    if (isResized) OnDeviceSizeChange();
}

}
