#pragma once
#include "clip_player.hpp"
#include "controller.hpp"
#include "engine/core/names.hpp"
#include "engine/core/node.hpp"

namespace engine {

class StateBehaviour;

// Moves its node, and what is beneath it, through the states of a Controller. Design data name the controller, and may
// replace some of its clips by others:
//     "Animator": { "Controller": "Lamp", "Clips": { "Flare": "BlueFlare" } }
// Whenever its node is switched on, it begins with the first state, and with the parameters that were set until then.
class Animator : public Component {
public:
    void Construct(const Design& design);

    void Set(const std::string& parameter, float value);  // a number, or a switch: true, false
    void Trigger(const std::string& parameter);
    float Get(const std::string& parameter) const;
    bool Has(const std::string& parameter) const;

    // How far a layer covers the ones before it, 0 to 1. With 0 it goes through its states without moving anything.
    void SetWeight(const std::string& layer, float weight);

    std::string State() const;                         // name of the first layer's state
    float StateSeconds() const;                        // length of that state's clip at its present speed
    float ClipSeconds(const std::string& clip) const;  // 0 if no state uses a clip of this name

    // Clips of this animator, by the names of the controller's clips that they replace.
    std::map<std::string, Ref<const Clip>> Clips;
    std::vector<const Clip*> AllClips() const;

private:
    using NamedState = InOrder<engine::Controller::State>::value_type;
    struct Layer {
        const std::string* Name;
        const InOrder<engine::Controller::State>* States;
        ClipPlayer Player;
        const NamedState* Now = nullptr;
    };
    void OnEnabled() override;
    void OnFrame(float seconds) override;
    void OnDisabled() override;
    int Order() const override { return 1000; }  // after the components that set parameters

    void enter(Layer& layer, const NamedState& state);
    const NamedState* findNext(const Layer& layer, Names& usedTriggers) const;
    bool holds(const engine::Controller::Condition& condition, const Layer& layer) const;
    const Clip* clipOf(const engine::Controller::State& state) const;
    float speedOf(const engine::Controller::State& state) const;
    template <class... Args>
    void notify(const Layer& layer, void (StateBehaviour::*what)(Animator&, Args...), Args... args);

    Ref<const engine::Controller> Controller;
    std::optional<Puppet> _puppet;
    std::vector<Layer> _layers;
    std::map<std::string, float> _parameters;
    std::vector<Ref<StateBehaviour>> _behaviours;
    DESCRIBE(Animator, (Controller, Clips))
};

// Reacts to states of the animator on the same node. Design data name these states:
//     "Animator": { "Controller": "Worker" }, "WorkerLeaves": { "States": "Gone" }
class StateBehaviour : public Component {
protected:
    virtual void OnEntered(Animator&) {}
    // How often the state's clip was played: 1.5 is in the middle of the second time.
    virtual void OnUpdated(Animator&, float /*rounds*/) {}
    virtual void OnLeft(Animator&) {}

private:
    friend class Animator;
    bool isFor(const std::string& state) const;

    std::vector<std::string> States;  // empty: all states
    DESCRIBE(StateBehaviour, (States))
};

}
