#pragma once
#include <glm/vec2.hpp>
#include <vector>

namespace SFL::Clashes {

float FindFreePlace(std::vector<glm::vec2> taken);  // the lowest value from 0 on that is outside all ranges

// A unit in the crowd of its lane, side and layer (ground or air). Many units can be in the same field. To make each
// visible, they walk in two columns, and each keeps behind older units that are in its way. A unit without others
// nearby walks in the middle of the lane.
class CrowdMember {
public:
    CrowdMember(int number, float radius) : _number(number), _radius(radius) {}  // older units have lower numbers

    float Advance = 0;  // in metres along the lane, towards the enemy
    void FindRoom(const std::vector<const CrowdMember*>& others);
    glm::vec2 Room() const { return _room; }  // x: metres from the middle of the lane, y: metres behind Advance

private:
    float roomBehind(const std::vector<const CrowdMember*>& others, float aside) const;

    int _number;
    float _radius;  // in metres, half of the unit's width
    glm::vec2 _room{0};
};

}
