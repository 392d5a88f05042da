#pragma once
#include <glm/vec2.hpp>
#include <vector>

namespace SFL::Clashes {

float FindFreePlace(std::vector<glm::vec2> taken);  // the lowest value from 0 on that is outside all ranges

// A unit in the crowd of its lane, side and layer (ground or air). The rules spread neighbours across the lane. Where
// that is not enough room, each unit keeps behind those that have come further or are older, so that all are visible.
class CrowdMember {
public:
    CrowdMember(int number, float radius) : _number(number), _radius(radius) {}  // older units have lower numbers

    int Fields = 0;      // how far it has come; of two units in one field the older one stays in front
    glm::vec2 Place{0};  // where the rules put it, in metres; x is across the lane, y towards the enemy
    void KeepBehind(const std::vector<const CrowdMember*>& others);
    float Setback() const { return _setback; }  // in metres behind its place

private:
    bool isBefore(const CrowdMember& other) const {
        return Fields != other.Fields ? Fields > other.Fields : _number < other._number;
    }

    int _number;
    float _radius;  // in metres, half of the unit's width
    float _setback = 0;
};

}
