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

// A line on the map: an arch from one place to another, or above a road or a route of the land.
class CurvedPathViewModel : public engine::Scenic {
public:
    glm::vec3 StartPosition{0}, TargetPosition{0};  // not read where it has a course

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
    bool _isReversed = false;  // it runs from the last point of that course to the first
    engine::Curve _shapeCurve = 1;
    float _shapeCurveHeight = 10;
    float _iterationWidth = 0.01f;
    float _maxDistance = 0.1f;  // that two waypoints are at least apart

    std::optional<engine::Polyline> _courseLine;
    DESCRIBE(CurvedPathViewModel,
             (StartPosition, TargetPosition, _course, _isReversed, _shapeCurve, _shapeCurveHeight, _iterationWidth,
              _maxDistance, _pathPositionToAlpha, _lineRenderer),
             engine::Scenic)
};

// One cart or boat of a trade road. It is used again for later trips.
class TradeRoadCartViewModel {
public:
    explicit TradeRoadCartViewModel(engine::Node& node) : _node(&node) {}

    void Activate();
    void Deactivate();
    void Show(const engine::Polyline& way, float opacity);

    float TweenPercentage = -1;  // of its trip's time; -1 while it waits

private:
    engine::Ref<engine::Node> _node;
};

// One direction of a trade road: dotted until both of its towns are built, then solid, with its bonus and its carts.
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
    float _dashScale = 1;                     // the dotted pattern is measured in so many units a metre
    engine::Ref<engine::Node> _canvasObject;  // holds the label and the carts
    engine::Ref<engine::Node> _bonusDisplay;
    engine::Ref<engine::Label> _tradeBonusText;
    float positionOfTradeBoniDisplay = 0.65f;
    engine::Template<engine::Node> _cart;
    float _iconTweenDuration = 3;
    float _cartsPerSecond = 0.5f;
    float _secondsSinceLastProductSpawned = 0;  // data set it, so that the roads do not send in step

    KingdomData* _kingdomData = nullptr;
    const TradeRoadData* _tradeRoadData = nullptr;
    std::optional<engine::Polyline> _way;
    std::deque<TradeRoadCartViewModel> _idleCarts, _travellingCarts;  // the oldest first
    DESCRIBE(TradeRoadViewModel,
             (startID, endID, _dottedLineRenderer, _dashScale, _canvasObject, _bonusDisplay, _tradeBonusText,
              positionOfTradeBoniDisplay, _cart, _iconTweenDuration, _cartsPerSecond, _secondsSinceLastProductSpawned),
             CurvedPathViewModel)
};
