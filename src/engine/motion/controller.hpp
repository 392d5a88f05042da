#pragma once
#include "clip.hpp"
#include "engine/core/names.hpp"

namespace engine {

// The states that an Animator goes through, and what leads from one to the next. An asset:
//     { "name": "Lamp", "Controller": {
//         "Parameters": { "Lit": false, "Wind": 1, "Tap": "trigger" },
//         "States": {
//             "Dark":   { "Next": { "Flares": "Lit" } },
//             "Flares": { "Clip": "Flare", "Next": { "Burns": "end" } },
//             "Burns":  { "Clip": "Flicker", "Speed": "Wind", "Next": { "Swings": "Wind >= 3, Lit", "Dark": "!Lit" } },
//             "Swings": { "Clip": { "Tracks": { "turn": [[0.2, [0, 0, 9]], [0.4, 0]] } }, "Next": { "Burns": "end" } },
//             "Any":    { "Next": { "Flares": "Tap" } } } } }
// The animator begins with the first state. "Next" names the states that may follow, each with conditions that must all
// hold: a parameter that is on or, with !, off; a comparison with a number; "end", which is true when the clip is over.
// ["...", "..."] are several such lists, of which one must hold. "Any" stands for every state. A trigger is on until it
// has led to a state, or the animator is switched off.
// Several layers, each with states of its own, are written as  "Layers": { "Arms": { ... }, "Legs": { ... } }.
class Controller : public Asset {
public:
    struct Parameter {
        float Value = 0;
        bool IsTrigger = false;
    };
    struct Condition {
        std::string Parameter;  // empty: the condition is that the clip is over
        bool (*Compare)(float, float) = nullptr;
        float Value = 0;
    };
    struct Way {
        std::vector<std::vector<Condition>> Lists;  // all conditions of one of them must hold
    };
    struct Playing {
        const Clip* Get() const { return Own ? Own.get() : Named.Get(); }
        Ref<const Clip> Named;
        std::shared_ptr<Clip> Own;  // a clip that is written out in the state, and is named after it
    };
    struct Pace {
        float Factor = 1;
        std::string Parameter;  // the parameter that sets the speed; empty: Factor sets it
    };
    struct State {
        Playing Clip;
        Pace Speed;
        InOrder<Way> Next;
        DESCRIBE(State, (Clip, Speed, Next))
    };

    std::map<std::string, Parameter> Parameters;
    InOrder<State> States;
    InOrder<InOrder<State>> Layers;  // if there are States instead, they are one layer with an empty name

    bool IsTrigger(const std::string& parameter) const;

private:
    DESCRIBE(Controller, (Parameters, States, Layers))
};

void Read(Reader& reader, const Value& value, Controller::Parameter& target);
void Read(Reader& reader, const Value& value, Controller::Way& target);
void Read(Reader& reader, const Value& value, Controller::Playing& target);
void Read(Reader& reader, const Value& value, Controller::Pace& target);
void Read(Reader& reader, const Value& value, Controller& target);

}
