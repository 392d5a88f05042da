#pragma once
#include "engine/motion/polyline.hpp"
#include "engine/scenery/terrain.hpp"

// A cart, a boat or a bird that moves along a road, a river or a route. At the end it starts again from the beginning.
// If the route ends where it begins, it is a round trip.
class Traveller : public engine::Scenic {
    void OnCreated() override;
    void OnFrame(float seconds) override;
    glm::vec3 placeAt(float metres) const;
    bool mustWait() const;

    engine::Ref<engine::Course> _course;
    float _speed = 1;  // metres per second
    float _share = 0;  // the share of the course that it has covered
    // Metres between its front and its back, which both follow the course.
    float _length = 1;
    bool _isOnGround = false;                           // false: it keeps the height of its node
    std::vector<engine::Ref<engine::Node>> _crossings;  // it stops in front of them while somebody is near

    std::optional<engine::Polyline> _way;
    bool _isRound = false;
    DESCRIBE(Traveller, (_course, _speed, _share, _length, _isOnGround, _crossings), engine::Scenic)
};
