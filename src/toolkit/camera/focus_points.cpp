/*
 * Lets the game send the camera to places known by an id: each point registers itself in
 * Construct, and later passes its node's position and its own zoom to the CameraHandler.
 */
#include "focus_points.hpp"

#include "camera_handler.hpp"

void CameraFocusPoint::Construct(CameraHandler& camera, CameraFocusPointsRepository& points) {
    _cameraHandler = &camera;
    points.Add(_iD, *this);
}

void CameraFocusPoint::Focus(const CameraFocusParameter& parameters) const {
    _cameraHandler->MoveTo(Owner().Position(), parameters.ScrollTime, parameters.ScrollEaseMode);
    _cameraHandler->ZoomTo(_zoomPosition, parameters.ZoomTime, parameters.ZoomEaseMode);
}

void CameraFocusPointsRepository::Add(CameraFocusPointID id, CameraFocusPoint& point) {
    if (_points[id]) throw std::logic_error("there are two focus points " + engine::NameOf(id));
    _points[id] = &point;
}

void CameraFocusPointsRepository::Focus(CameraFocusPointID id, const CameraFocusParameter& parameters) {
    // The lookup leaves an empty entry for an unknown id, which Add still accepts.
    if (_points[id]) _points[id]->Focus(parameters);
}
