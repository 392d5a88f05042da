#include "trade_roads.hpp"

#include <algorithm>
#include <glm/geometric.hpp>
#include <sstream>

#include "economy/kingdom_data.hpp"
#include "engine/motion/tween.hpp"
#include "engine/scenery/terrain.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/label.hpp"

static glm::vec3 directionAt(const engine::Polyline& line, float share) {
    constexpr float Nearby = 0.03f;
    return line.At(share + Nearby) - line.At(share - Nearby);
}

void CurvedPathViewModel::OnStart() {
    fetchPathData();
    CalculateVertexPositions();
    checkStatus();
}

glm::vec3 CurvedPathViewModel::baseAt(float share) const {
    if (!_courseLine) return glm::mix(StartPosition, TargetPosition, share);
    const glm::vec3 place = _courseLine->At(share);
    return {place.x, scenery().HeightAt({place.x, place.z}), place.z};
}

glm::vec3 CurvedPathViewModel::GetPathPositionByPercentage(float share) const {
    return baseAt(share) + glm::vec3(0, _shapeCurve(share) * _shapeCurveHeight, 0);
}

void CurvedPathViewModel::CalculateVertexPositions() {
    if (_iterationWidth <= 0) throw std::range_error(Owner().Name + " needs an iteration width above 0");
    if (_course) {
        std::vector<glm::vec3> points;
        for (const glm::vec2& point : (*_course)->Line().Points) points.emplace_back(point.x, 0, point.y);
        if (_isReversed) std::ranges::reverse(points);
        _courseLine.emplace(points, engine::Polyline::Kind::Straight);
    }
    _waypoints = {baseAt(0)};
    _length = 0;
    for (float share = 0; share < 1;) {
        share += _iterationWidth;
        const glm::vec3 point = GetPathPositionByPercentage(std::min(share, 1.f));
        const float distance = glm::distance(_waypoints.back(), point);
        if (distance < _maxDistance) continue;
        _length += distance;
        _waypoints.push_back(point);
    }
    _lineRenderer->SetPoints(_waypoints);
}

void TradeRoadCartViewModel::Activate() {
    TweenPercentage = 0;
    _node->SetActive(true);
}

void TradeRoadCartViewModel::Deactivate() {
    TweenPercentage = -1;
    _node->SetActive(false);
}

void TradeRoadCartViewModel::Show(const engine::Polyline& way, float opacity) {
    const float share = engine::Eased(engine::Ease::SineInOut, TweenPercentage);
    _node->MoveTo(way.At(share));
    engine::LookTowards(*_node, directionAt(way, share));
    for (engine::ModelView* model : _node->GetAll<engine::ModelView>()) model->SetOpacity(opacity);
}

void TradeRoadViewModel::OnStart() {
    CurvedPathViewModel::OnStart();
    CalculateBoniDisplayPosition(positionOfTradeBoniDisplay);
    Keep(_tradeRoadData->Enabled.Subscribe({this, &TradeRoadViewModel::checkStatus}));
    Keep(_tradeRoadData->TradeBonus.Watch({this, &TradeRoadViewModel::showBonus}));
}

void TradeRoadViewModel::fetchPathData() {
    _tradeRoadData = _kingdomData->TradeNetwork.GetRoad(startID, endID);
    if (!_tradeRoadData)
        throw std::out_of_range("There is no trade road for StartTown " + startID + " and EndTown " + endID);
}

void TradeRoadViewModel::CalculateVertexPositions() {
    CurvedPathViewModel::CalculateVertexPositions();
    _way.emplace(_waypoints, engine::Polyline::Kind::Straight);
    _dottedLineRenderer->SetPoints(_waypoints);
    SetupDottedLine();
}

void TradeRoadViewModel::CalculateBoniDisplayPosition(float share) {
    positionOfTradeBoniDisplay = share;
    _bonusDisplay->MoveTo(GetPathPositionByPercentage(share));
}

void TradeRoadViewModel::SetupDottedLine() {
    _dottedLineRenderer->SetRepeatCount(std::lrint((1 - _dottedLineRenderer->Spacing) * _length * _dashScale / 2));
}

void TradeRoadViewModel::checkStatus() {
    const bool isEnabled = _tradeRoadData->Enabled;
    _canvasObject->SetActive(isEnabled);
    _lineRenderer->Owner().SetActive(isEnabled);
    _dottedLineRenderer->Owner().SetActive(!isEnabled);
}

void TradeRoadViewModel::showBonus() {
    std::ostringstream text;
    text << "+ " << *_tradeRoadData->TradeBonus * 100 << '%';
    _tradeBonusText->SetText(text.str());
    _bonusDisplay->SetActive(*_tradeRoadData->TradeBonus > 0);
}

void TradeRoadViewModel::OnLateFrame(float seconds) {
    if (!_way || !_tradeRoadData->Enabled) return;
    moveCarts(seconds);
    if (_cartsPerSecond <= 0) return;
    _secondsSinceLastProductSpawned += seconds;
    if (_secondsSinceLastProductSpawned < 1 / _cartsPerSecond) return;
    _secondsSinceLastProductSpawned = 0;
    sendCart();
}

void TradeRoadViewModel::sendCart() {
    if (_idleCarts.empty()) _idleCarts.emplace_back(_cart.Create(*_canvasObject));
    TradeRoadCartViewModel& cart = _travellingCarts.emplace_back(_idleCarts.front());
    _idleCarts.pop_front();
    cart.Activate();
    cart.Show(*_way, _pathPositionToAlpha(0));
}

void TradeRoadViewModel::moveCarts(float seconds) {
    for (TradeRoadCartViewModel& cart : _travellingCarts) {
        cart.TweenPercentage = std::min(cart.TweenPercentage + seconds / _iconTweenDuration, 1.f);
        cart.Show(*_way, _pathPositionToAlpha(cart.TweenPercentage));
    }
    while (!_travellingCarts.empty() && _travellingCarts.front().TweenPercentage >= 1) {
        _idleCarts.emplace_back(_travellingCarts.front()).Deactivate();
        _travellingCarts.pop_front();
    }
}
