#pragma once
#include "ease.hpp"
#include "engine/core/container.hpp"
#include "engine/core/node.hpp"

namespace engine {

class World;

// Changes a value from what it is to a target. Tweens starts it, at once or later:
//     _move = MoveTo(*_hand, place, 1.2f).By(Ease::SineInOut).Then({this, &Finger::lift});
//     _tweens->Start(_move);
// Copies stand for the same tween. It goes on while its target is switched off, and ends without a callback when the
// target is destroyed.
class Tween {
public:
    using Step = std::function<void(float share)>;
    using Beginning = std::function<Step()>;  // reads the present value, and returns the function that changes it

    Tween() = default;  // an empty tween, which changes nothing
    Tween(const Object& target, float seconds, Beginning beginning);

    Tween& By(Ease ease);  // the ease is SineOut unless this is called
    Tween& After(float seconds);
    Tween& InRealTime();
    Tween& OnStep(Callback<> callback);  // called after every change
    Tween& Then(Callback<> callback);    // called at its end, but not if it is killed

    // Repeats the change so many times. The callback comes between two rounds.
    static constexpr int Endless = 0;
    Tween& Repeat(int rounds = Endless, Callback<> onRound = {});

    void Kill();                  // leaves the value where it is, and calls no callback
    void SetSpeed(float factor);  // with 0 it stands still
    void Seek(float share);       // share of a round's time
    float Share() const;
    bool IsRunning() const;  // true also during the delay

private:
    friend class Tweens;
    friend Tween Sequence(std::vector<Tween> steps);
    struct State;
    std::shared_ptr<State> _state;
};

// From 0 to 1:  Progress(*this, &Fog::setDensity, 2)
template <class T, class Set> Tween Progress(T& target, Set set, float seconds) {
    return {target, seconds,
            [&target, set] { return [&target, set](float share) { std::invoke(set, target, share); }; }};
}

// Changes a value that has a getter and a setter, or is a field:
//     ChangeTo(*_panel, &Rect::AnchoredPosition, &Rect::SetAnchoredPosition, {0, -400}, 0.25f)
//     ChangeTo(*_picture, &Graphic::Tint, Colour(1, 1, 1, 0), 0.2f)
template <class T, class Get, class Set>
Tween ChangeTo(T& target, Get get, Set set, std::remove_cvref_t<std::invoke_result_t<Get, T&>> to, float seconds) {
    return {target, seconds, [=, &target] {
                return [=, &target, from = std::remove_const_t<decltype(to)>(std::invoke(get, target))](float share) {
                    std::invoke(set, target, from * (1 - share) + to * share);
                };
            }};
}
template <class T, class C, class V>
Tween ChangeTo(T& target, V C::* field, std::type_identity_t<V> to, float seconds) {
    return ChangeTo(target, field, [field](T& changed, const V& value) { changed.*field = value; }, to, seconds);
}

Tween MoveTo(Node& node, const glm::vec3& position, float seconds);  // in the world, like Node::MoveTo
Tween ScaleTo(Node& node, const glm::vec3& scale, float seconds);

// Move the node through points in the world, from where it stands now.
Tween MoveAlong(Node& node, std::vector<glm::vec3> points, float seconds);        // in straight lines
Tween WalkAlong(Node& node, std::vector<glm::vec3> points, float metresASecond);  // along a smooth curve, looking ahead

void LookTowards(Node& node, const glm::vec3& direction);  // turns its +z axis in that direction of the world, at once

// The steps run one after the other, each with its own delay.
Tween Sequence(std::vector<Tween> steps);

// Moves all tweens, after the routines and before the late ticks of a frame.
class Tweens : public Hooks {
public:
    explicit Tweens(World& world) : _world(world) {}
    void Start(const Tween& tween);  // one that has ended begins again

private:
    void LateTick(float seconds) override;
    int Order() const override { return -1000; }

    World& _world;
    std::vector<std::shared_ptr<Tween::State>> _running;  // in the order of starting
};

}
