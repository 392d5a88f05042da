/*
 * Scales its node anew in each late frame, by its distance from the camera.
 */
#include "billboard.hpp"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/scenery/camera.hpp"

void Billboard::OnLateFrame(float) {
    const float distance = glm::distance(Owner().Position(), _camera->Owner().Position());
    const float remoteness = distance / _trueSizeAt;
    // At four times _trueSizeAt the scale is 2, so the node looks half as large, not a quarter.
    Owner().SetMotion({.Scale = glm::vec3(std::max(std::sqrt(remoteness), _minSize * remoteness))});
}
