#include "placement.hpp"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtx/euler_angles.hpp>

namespace engine {

glm::mat4 Placement::ToParent() const {
    glm::mat4 matrix(1);
    if (Turn != glm::vec3(0)) {
        const glm::vec3 angles = glm::radians(Turn);
        matrix = glm::eulerAngleYXZ(angles.y, angles.x, angles.z);
    }
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= Scale[axis];
    matrix[3] = glm::vec4(Position, 1);
    return matrix;
}

Placement Placement::Of(const glm::mat4& toParent) {
    Placement place;
    place.Position = toParent[3];
    glm::mat4 turn(1);
    for (int axis = 0; axis < 3; ++axis) {
        place.Scale[axis] = glm::length(glm::vec3(toParent[axis]));
        if (place.Scale[axis] > 0) turn[axis] = toParent[axis] / place.Scale[axis];
    }
    if (glm::determinant(turn) < 0) {  // the matrix mirrors
        place.Scale.x = -place.Scale.x;
        turn[0] = -turn[0];
    }
    glm::extractEulerAngleYXZ(turn, place.Turn.y, place.Turn.x, place.Turn.z);
    place.Turn = glm::degrees(place.Turn);
    return place;
}

}
