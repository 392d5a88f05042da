#pragma once
#include <map>

#include "engine/core/node.hpp"
#include "engine/motion/tween.hpp"

class CameraFocusPointsRepository;
class CameraHandler;

BOOST_DEFINE_ENUM_CLASS(CameraFocusPointID, Producer, FarmMillTutorial, TownZoomOut, TownOverview,
                        WoodcutterSawmillTutorial, WoodcutterTutorial)

struct CameraFocusParameter {
    float ZoomTime = 0, ScrollTime = 0;  // seconds
    engine::Ease ZoomEaseMode = engine::Ease::SineOut, ScrollEaseMode = engine::Ease::SineOut;
};

// A place in a scene to which the game can move the camera. It follows its node, and has a zoom of its own.
class CameraFocusPoint : public engine::Component {
public:
    void Construct(CameraHandler& camera, CameraFocusPointsRepository& points);
    void Focus(const CameraFocusParameter& parameters) const;

private:
    CameraHandler* _cameraHandler = nullptr;
    CameraFocusPointID _iD = CameraFocusPointID::Producer;
    float _zoomPosition = 0.5f;
    DESCRIBE(CameraFocusPoint, (_iD, _zoomPosition))
};

// The focus points of the loaded scenes.
class CameraFocusPointsRepository {
public:
    void Add(CameraFocusPointID id, CameraFocusPoint& point);
    // Does nothing if no loaded scene has this focus point.
    void Focus(CameraFocusPointID id, const CameraFocusParameter& parameters);

private:
    std::map<CameraFocusPointID, engine::Ref<CameraFocusPoint>> _points;
};
