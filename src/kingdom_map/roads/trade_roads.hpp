#pragma once
#include <deque>

#include "engine/core/world.hpp"
#include "engine/motion/polyline.hpp"
#include "engine/scenery/ribbons.hpp"

class KingdomData;
struct TradeRoadData;
namespace engine {
class Course;
class Label;
}

// An arched line on the map. It leads straight from one place to another, or follows the course of a road or sea route.
class CurvedPathViewModel : public engine::Scenic {
public:
    glm::vec3 StartPosition{0}, TargetPosition{0};  // not used if the line follows a course

    glm::vec3 GetPathPositionByPercentage(float share) const;
    virtual void CalculateVertexPositions();

protected:
    void OnStart() override;
    virtual void fetchPathData() = 0;
    virtual void checkStatus() = 0;

    engine::Curve _pathPositionToAlpha = 1;
    engine::Ref<engine::LineView> _lineRenderer;
    std::vector<glm::vec3> _waypoints;
    float _length = 0;

private:
    glm::vec3 baseAt(float share) const;

    std::optional<engine::Ref<engine::Course>> _course;
    bool _isReversed = false;  // runs from the last point of the course to the first
    engine::Curve _shapeCurve = 1;
    float _shapeCurveHeight = 10;
    float _iterationWidth = 0.01f;
    float _maxDistance = 0.1f;  // minimal distance between two waypoints

    std::optional<engine::Polyline> _courseLine;
    DESCRIBE(CurvedPathViewModel,
             (StartPosition, TargetPosition, _course, _isReversed, _shapeCurve, _shapeCurveHeight, _iterationWidth,
              _maxDistance, _pathPositionToAlpha, _lineRenderer),
             engine::Scenic)
};

// One cart or boat of a trade road. It is reused for later trips.
class TradeRoadCartViewModel {
public:
    explicit TradeRoadCartViewModel(engine::Node& node) : _node(&node) {}

    void Activate();
    void Deactivate();
    void Show(const engine::Polyline& way, float opacity);

    float TweenPercentage = -1;  // share of the trip's time that has passed; -1 while it waits

private:
    engine::Ref<engine::Node> _node;
};

// One direction of a trade road. The line is dotted until both towns are built. Then it is solid, and shows its bonus
// and its carts.
class TradeRoadViewModel : public CurvedPathViewModel {
public:
    void Construct(KingdomData& kingdom) { _kingdomData = &kingdom; }

    void CalculateVertexPositions() override;
    void CalculateBoniDisplayPosition(float share);
    void SetupDottedLine();

private:
    void OnStart() override;
    void OnLateFrame(float seconds) override;
    void fetchPathData() override;
    void checkStatus() override;
    void showBonus();
    void sendCart();
    void moveCarts(float seconds);

    std::string startID, endID;
    engine::Ref<engine::LineView> _dottedLineRenderer;
    float _dashScale = 1;                     // scales the number of dashes per metre
    engine::Ref<engine::Node> _canvasObject;  // parent of the bonus label and the carts
    engine::Ref<engine::Node> _bonusDisplay;
    engine::Ref<engine::Label> _tradeBonusText;
    float positionOfTradeBoniDisplay = 0.65f;
    engine::Template<engine::Node> _cart;
    float _iconTweenDuration = 3;
    float _cartsPerSecond = 0.5f;
    // The design data sets different start values, so that the roads do not send their carts at the same moment.
    float _secondsSinceLastProductSpawned = 0;

    KingdomData* _kingdomData = nullptr;
    const TradeRoadData* _tradeRoadData = nullptr;
    std::optional<engine::Polyline> _way;
    std::deque<TradeRoadCartViewModel> _idleCarts, _travellingCarts;  // oldest first
    DESCRIBE(TradeRoadViewModel,
             (startID, endID, _dottedLineRenderer, _dashScale, _canvasObject, _bonusDisplay, _tradeBonusText,
              positionOfTradeBoniDisplay, _cart, _iconTweenDuration, _cartsPerSecond, _secondsSinceLastProductSpawned),
             CurvedPathViewModel)
};
