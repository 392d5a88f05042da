/*
 * Moves a thing along its course, frame by frame. OnCreated turns the flat points of the course
 * into a way, OnFrame advances the covered share of it, and placeAt turns that share into places
 * for the front and the back. mustWait can hold the advance before a crossing.
 */
#include "travellers.hpp"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/motion/tween.hpp"
#include "walkers.hpp"

void Traveller::OnCreated() {
    std::vector<glm::vec3> points;
    const float height = Owner().Position().y;
    for (const glm::vec2& point : _course->Line().Points) points.emplace_back(point.x, height, point.y);
    _way.emplace(points, engine::Polyline::Kind::Smooth);
    _isRound = points.front() == points.back();
    // Zero seconds place it at its saved share without advancing it; this needs _way and _isRound.
    OnFrame(0);
}

glm::vec3 Traveller::placeAt(float metres) const {
    // On a round trip of 50 metres, share 0.98 plus 2 metres gives 1.02, which wraps to 0.02.
    const float share = _share + metres / _way->Length();
    glm::vec3 place = _way->At(_isRound ? glm::fract(share) : share);
    if (_isOnGround) place.y = scenery().HeightAt({place.x, place.z});
    return place;
}

bool Traveller::mustWait() const {
    constexpr float StopMetres = 3.4f, NearMetres = 3;
    const auto isNear = [](const engine::Node& node, const glm::vec3& place, float metres) {
        return glm::distance(glm::vec2(node.Position().x, node.Position().z), glm::vec2(place.x, place.z)) < metres;
    };
    for (const auto& crossing : _crossings) {
        // Only a crossing 3.4 metres ahead counts, so one that it has already reached no longer
        // stops it.
        if (!isNear(*crossing, placeAt(StopMetres), 0.3f)) continue;
        const WaypointHandler* streets = Owner().GetAbove<WaypointHandler>();
        if (!streets) continue;
        for (const Walker* walker : streets->Owner().GetAll<Walker>())
            if (walker->IsOn() && isNear(walker->Owner(), crossing->Position(), NearMetres)) return true;
    }
    return false;
}

void Traveller::OnFrame(float seconds) {
    if (!_way || mustWait()) return;
    _share = glm::fract(_share + _speed * seconds / _way->Length());
    const glm::vec3 front = placeAt(_length / 2), back = placeAt(-_length / 2);
    Owner().MoveTo((front + back) / 2.f);
    engine::LookTowards(Owner(), front - back);
}
