#pragma once
#include "engine/ui/particles.hpp"
#include "toolkit/input_handler.hpp"

// Shows a small ripple wherever the player presses, whatever is there.
class TapCircle : public engine::Component {
public:
    void Construct(InputHandler& input) { Keep(input.SelectionPointerDown.Subscribe({this, &TapCircle::show})); }

private:
    void show(glm::vec2 pixel) {
        Owner().MoveTo({pixel, 0});
        _ripple->Play();
    }

    engine::Ref<engine::ParticleSystem> _ripple;
    DESCRIBE(TapCircle, (_ripple))
};
