#include "tween.hpp"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>
#include <numeric>

#include "engine/core/world.hpp"
#include "polyline.hpp"

namespace engine {

struct Tween::State {
    Ref<const Object> Target;
    std::type_index Kind = typeid(Tween);  // type of the target, for messages
    double Seconds = 0;
    Beginning Begin;
    Step Set;                  // empty until the tween begins
    std::vector<Tween> Steps;  // steps of a sequence, which has no target of its own

    engine::Ease Ease = Ease::SineOut;
    double Delay = 0;
    int Rounds = 1;
    double Speed = 1;
    bool IsInRealTime = false;
    Callback<> OnStep, OnRound, OnEnd;

    bool IsRunning = false;
    double Since = 0;   // the time of its clock at which it was moved last
    double Passed = 0;  // seconds of this round; negative during the delay
    int Round = 1;
    std::size_t Current = 0;  // index of the step that runs, in a sequence

    void Rewind() {
        IsRunning = true;
        Passed = -Delay;
        Round = 1;
        Current = 0;
        for (const Tween& step : Steps) step._state->Rewind();
    }

    // Returns the seconds that are left over after its end, or none if it has not ended.
    std::optional<double> Advance(double seconds) {
        if (Steps.empty() && !Target) IsRunning = false;
        if (!IsRunning || Speed == 0) return {};
        seconds *= Speed;
        Passed += seconds;
        if (Passed < 0) return {};
        seconds = std::min(seconds, Passed);
        while (const std::optional<double> left = Steps.empty() ? change() : goThroughSteps(seconds)) {
            if (Round == Rounds || length() <= 0) {
                IsRunning = false;
                OnEnd();
                return *left / Speed;
            }
            const int round = Round + 1;
            Rewind();
            Round = round;
            Passed = seconds = *left;
            OnRound();
            if (!IsRunning) break;
        }
        return {};
    }

    void Show() {
        if (!Set) Set = Begin();
        Set(Eased(Ease, Seconds > 0 ? std::min(Passed / Seconds, 1.0) : 1));
    }

private:
    double length() const {
        const auto add = [](double sum, const Tween& step) { return sum + step._state->Delay + step._state->length(); };
        return std::accumulate(Steps.begin(), Steps.end(), Seconds, add);
    }

    std::optional<double> change() {
        Show();
        OnStep();
        return IsRunning && Passed >= Seconds ? std::optional(Passed - Seconds) : std::nullopt;
    }

    std::optional<double> goThroughSteps(double seconds) {
        for (; Current < Steps.size(); ++Current) {
            State& step = *Steps[Current]._state;
            const std::optional<double> left = step.Advance(seconds);
            if (!left)
                // The sequence ends with a step that was killed or lost its target.
                IsRunning = IsRunning && step.IsRunning;
            if (!left || !IsRunning) return {};
            seconds = *left;
        }
        return seconds;
    }
};

Tween::Tween(const Object& target, float seconds, Beginning beginning) : _state(std::make_shared<State>()) {
    _state->Target = &target;
    _state->Kind = typeid(target);
    _state->Seconds = seconds;
    _state->Begin = std::move(beginning);
}

Tween& Tween::By(Ease ease) {
    _state->Ease = ease;
    return *this;
}
Tween& Tween::After(float seconds) {
    _state->Delay = seconds;
    return *this;
}
Tween& Tween::InRealTime() {
    _state->IsInRealTime = true;
    return *this;
}
Tween& Tween::OnStep(Callback<> callback) {
    _state->OnStep = std::move(callback);
    return *this;
}
Tween& Tween::Then(Callback<> callback) {
    _state->OnEnd = std::move(callback);
    return *this;
}
Tween& Tween::Repeat(int rounds, Callback<> onRound) {
    _state->Rounds = rounds;
    _state->OnRound = std::move(onRound);
    return *this;
}

void Tween::Kill() {
    if (_state) _state->IsRunning = false;
}
void Tween::SetSpeed(float factor) {
    if (_state) _state->Speed = factor;
}
void Tween::Seek(float share) {
    if (!_state || !_state->Target) return;
    _state->Passed = share * _state->Seconds;
    _state->Show();
}
float Tween::Share() const {
    return _state && _state->Seconds > 0 ? std::clamp(_state->Passed / _state->Seconds, 0., 1.) : 0;
}
bool Tween::IsRunning() const { return _state && _state->IsRunning; }

Tween MoveTo(Node& node, const glm::vec3& position, float seconds) {
    return ChangeTo(node, &Node::Position, &Node::MoveTo, position, seconds);
}

Tween ScaleTo(Node& node, const glm::vec3& scale, float seconds) {
    const auto set = [](Node& scaled, const glm::vec3& value) {
        Placement place = scaled.Local();
        place.Scale = value;
        scaled.Place(place);
    };
    return ChangeTo(node, [](const Node& scaled) { return scaled.Local().Scale; }, set, scale, seconds);
}

static Polyline pathFrom(const Node& node, std::vector<glm::vec3> points, Polyline::Kind kind) {
    points.insert(points.begin(), node.Position());
    return {points, kind};
}

Tween MoveAlong(Node& node, std::vector<glm::vec3> points, float seconds) {
    const auto go = [path = pathFrom(node, std::move(points), Polyline::Kind::Straight)](Node& walker, float share) {
        walker.MoveTo(path.At(share));
    };
    return Progress(node, go, seconds);
}

void LookTowards(Node& node, const glm::vec3& direction) {
    const glm::vec3 ahead = glm::inverse(node.Parent()->ToWorld()) * glm::vec4(direction, 0);
    if (ahead.x == 0 && ahead.z == 0) return;
    Placement place = node.Local();
    place.Turn.x = glm::degrees(-std::atan2(ahead.y, std::hypot(ahead.x, ahead.z)));
    place.Turn.y = glm::degrees(std::atan2(ahead.x, ahead.z));
    node.Place(place);
}

Tween WalkAlong(Node& node, std::vector<glm::vec3> points, float metresASecond) {
    constexpr float Ahead = 0.01f;  // share of the path, by which the node looks ahead
    const Polyline path = pathFrom(node, std::move(points), Polyline::Kind::Smooth);
    const auto go = [path](Node& walker, float share) {
        const float from = std::min(share, 1 - Ahead);
        LookTowards(walker, path.At(from + Ahead) - path.At(from));
        walker.MoveTo(path.At(share));
    };
    return Progress(node, go, path.Length() / metresASecond).By(Ease::Linear);
}

Tween Sequence(std::vector<Tween> steps) {
    Tween sequence;
    sequence._state = std::make_shared<Tween::State>();
    sequence._state->Steps = std::move(steps);
    return sequence;
}

static double now(const Time& clock, bool isReal) { return isReal ? clock.Real : clock.Now; }

void Tweens::Start(const Tween& tween) {
    Tween::State& state = *tween._state;
    state.Rewind();
    state.Since = now(_world.Clock(), state.IsInRealTime);
    if (!std::count(_running.begin(), _running.end(), tween._state)) _running.push_back(tween._state);
}

void Tweens::LateTick(float) {
    for (std::size_t i = 0, count = _running.size(); i < count; ++i) {
        const std::shared_ptr<Tween::State> state = _running[i];
        if (!state->IsRunning) continue;
        const double time = now(_world.Clock(), state->IsInRealTime);
        const double passed = time - std::exchange(state->Since, time);
        if (!Guard(state->Kind, [&] { state->Advance(passed); })) state->IsRunning = false;
    }
    std::erase_if(_running, [](const auto& state) { return !state->IsRunning; });
}

}
