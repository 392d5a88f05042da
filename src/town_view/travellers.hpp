#pragma once
#include "engine/motion/polyline.hpp"
#include "engine/scenery/terrain.hpp"

// A cart, a boat or a bird: follows a road, a river or a route for ever, and at its end begins anew. A route that ends
// where it began is a round trip.
class Traveller : public engine::Scenic {
    void OnCreated() override;
    void OnFrame(float seconds) override;
    glm::vec3 placeAt(float metres) const;
    bool mustWait() const;

    engine::Ref<engine::Course> _course;
    float _speed = 1;                                   // metres a second
    float _share = 0;                                   // of the course that lies behind it
    float _length = 1;                                  // between its ends, which both stay on the course
    bool _isOnGround = false;                           // otherwise it keeps the height of its node
    std::vector<engine::Ref<engine::Node>> _crossings;  // before them it waits until nobody is near

    std::optional<engine::Polyline> _way;
    bool _isRound = false;
    DESCRIBE(Traveller, (_course, _speed, _share, _length, _isOnGround, _crossings), engine::Scenic)
};
