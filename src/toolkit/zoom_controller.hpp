#pragma once
#include "engine/ui/interface.hpp"
#include "input_handler.hpp"

// Zooms with two buttons, and while plus or minus is held, for players without a wheel or a touch screen.
class StandaloneZoomController : public engine::Component {
public:
    void Construct(InputHandler& gestures, const engine::Input& input, const engine::Interface& interface) {
        _gestures = &gestures;
        _input = &input;
        _interface = &interface;
    }
    void ZoomInCallback() { _gestures->ButtonZoom(_zoomStrength); }
    void ZoomOutCallback() { _gestures->ButtonZoom(-_zoomStrength); }
    void ApplyZoom(float zoomValue) { _gestures->KeepZooming(zoomValue); }

private:
    void OnFrame(float seconds) override {
        const int axis = _input->IsHeld(engine::Key::Plus) - _input->IsHeld(engine::Key::Minus);
        if (!_interface->Focus) _gestures->ButtonZoom(axis * _zoomStrength * _clicksPerSecond * seconds);
    }

    float _zoomStrength = 0.25f;  // per click; a notch of the wheel is 0.1
    float _clicksPerSecond = 5;   // clicks to which a held key is equal

    InputHandler* _gestures = nullptr;
    const engine::Input* _input = nullptr;
    const engine::Interface* _interface = nullptr;
    DESCRIBE(StandaloneZoomController, (_zoomStrength, _clicksPerSecond, ZoomInCallback, ZoomOutCallback))
};
