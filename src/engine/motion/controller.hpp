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
// It begins with the first state. What leads to the next one is a list of parameters that are on or, with !, off, of
// comparisons with a number, and of "end": the clip is over. ["...", "..."] is one list or the other. "Any" stands for
// every state. A trigger is on until it has led somewhere.
// Several layers, each with states of its own, are written as  "Layers": { "Arms": { ... }, "Legs": { ... } }.
class Controller : public Asset {
public:
    struct Parameter {
        float Value = 0;
        bool IsTrigger = false;
    };
    struct Condition {
        std::string Parameter;  // none: the clip is over
        bool (*Compare)(float, float) = nullptr;
        float Value = 0;
    };
    struct Way {
        std::vector<std::vector<Condition>> Lists;  // all conditions of one of them must hold
    };
    struct Playing {
        const Clip* Get() const { return Own ? Own.get() : Named.Get(); }
        Ref<const Clip> Named;
        std::shared_ptr<Clip> Own;  // written into the state, whose name it has
    };
    struct Pace {
        float Factor = 1;
        std::string Parameter;  // that is the factor, if there is one
    };
    struct State {
        Playing Clip;
        Pace Speed;
        InOrder<Way> Next;
        DESCRIBE(State, (Clip, Speed, Next))
    };

    std::map<std::string, Parameter> Parameters;
    InOrder<State> States;
    InOrder<InOrder<State>> Layers;  // the States alone are a layer without a name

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
