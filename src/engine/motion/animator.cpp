#include "animator.hpp"

#include <algorithm>

namespace engine {

void Animator::Construct(const Design& design) {
    _puppet.emplace(Owner(), design);
    if (!Controller) return;
    for (const auto& [name, parameter] : Controller->Parameters) _parameters.try_emplace(name, parameter.Value);
    for (const auto& [name, states] : Controller->Layers) _layers.push_back({&name, &states, ClipPlayer(*_puppet)});
}

void Animator::Set(const std::string& parameter, float value) {
    if (!Has(parameter)) LogError("the animator of " + Owner().Name + " has no parameter " + parameter);
    _parameters[parameter] = value;  // from now on the animator has it, so the error is logged only once
}
void Animator::Trigger(const std::string& parameter) { Set(parameter, true); }
bool Animator::Has(const std::string& parameter) const { return _parameters.contains(parameter); }
float Animator::Get(const std::string& parameter) const { return Has(parameter) ? _parameters.at(parameter) : 0; }

void Animator::SetWeight(const std::string& name, float weight) {
    for (Layer& layer : _layers)
        if (*layer.Name == name) layer.Player.Weight = weight;
}

std::string Animator::State() const { return _layers.empty() || !_layers[0].Now ? "" : _layers[0].Now->first; }

float Animator::StateSeconds() const {
    if (_layers.empty() || !_layers[0].Now) return 0;
    const auto& state = _layers[0].Now->second;
    return clipOf(state) && speedOf(state) > 0 ? clipOf(state)->Length() / speedOf(state) : 0;
}

float Animator::ClipSeconds(const std::string& name) const {
    for (const Layer& layer : _layers)
        for (const auto& [state, content] : *layer.States)
            if (const Clip* clip = content.Clip.Get(); clip && clip->Name == name) return clipOf(content)->Length();
    return 0;
}

std::vector<const Clip*> Animator::AllClips() const {
    std::vector<const Clip*> clips;
    if (!Controller) return clips;
    for (const auto& [layer, states] : Controller->Layers)
        for (const auto& [name, state] : states)
            if (const Clip* clip = clipOf(state)) clips.push_back(clip);
    return clips;
}

void Animator::OnEnabled() {
    _behaviours.clear();
    for (const auto& component : Owner().Components())
        if (auto* behaviour = dynamic_cast<StateBehaviour*>(component.get())) _behaviours.push_back(behaviour);
    for (Layer& layer : _layers) {
        layer.Now = nullptr;
        enter(layer, layer.States->front());
    }
    _puppet->Move();
}

// A clip that is left before its end is shown at its end, so that nothing stays half way. Only a clip that loops has no
// end, and what it moves stays where it is.
static bool endsEarly(const ClipPlayer& player, const Clip* clip) {
    return clip && !clip->Loops && player.Rounds() < 1;
}

void Animator::OnDisabled() {
    for (Layer& layer : _layers)
        if (const Clip* clip = clipOf(layer.Now->second); endsEarly(layer.Player, clip))
            layer.Player.Seek(clip->Length());
    _puppet->Move();
    for (auto& [name, value] : _parameters)
        if (Controller && Controller->IsTrigger(name)) value = false;
}

void Animator::OnFrame(float seconds) {
    for (Layer& layer : _layers) {
        layer.Player.Advance(seconds * speedOf(layer.Now->second));
        notify(layer, &StateBehaviour::OnUpdated, layer.Player.Rounds());
    }
    _puppet->Move();

    std::vector<std::pair<Layer*, const NamedState*>> changes;
    Names usedTriggers;  // switched off after the loop, because several layers may need the same one
    for (Layer& layer : _layers)
        if (const auto* next = findNext(layer, usedTriggers)) changes.emplace_back(&layer, next);
    for (const std::string& trigger : usedTriggers) _parameters[trigger] = false;
    for (const auto& [layer, next] : changes) enter(*layer, *next);
    _puppet->Move();
}

void Animator::enter(Layer& layer, const NamedState& state) {
    if (layer.Now) notify(layer, &StateBehaviour::OnLeft);
    const Clip* const leftClip = layer.Now ? clipOf(layer.Now->second) : nullptr;
    ClipPlayer left = layer.Player;
    layer.Now = &state;
    layer.Player.Begin(clipOf(state.second));
    if (endsEarly(left, leftClip)) {
        left.Seek(leftClip->Length());
        layer.Player.Seek(0);  // what both clips move belongs to the new one
    }
    notify(layer, &StateBehaviour::OnEntered);
}

const Animator::NamedState* Animator::findNext(const Layer& layer, Names& usedTriggers) const {
    const auto isHere = [&](const std::string& state) { return state == layer.Now->first; };
    for (const auto& [name, state] : *layer.States) {
        if (!isHere(name) && name != "Any") continue;
        for (const auto& [next, way] : state.Next)
            for (const auto& conditions : way.Lists) {
                if (!std::ranges::all_of(conditions, [&](const auto& each) { return holds(each, layer); })) continue;
                const std::size_t triggers = usedTriggers.size();
                for (const auto& condition : conditions)
                    if (Controller->IsTrigger(condition.Parameter)) usedTriggers.push_back(condition.Parameter);
                // A way from "Any" does not lead to the present state again, unless a trigger asks for it.
                if (name == "Any" && isHere(next) && usedTriggers.size() == triggers) continue;
                return &*std::ranges::find(*layer.States, next, &NamedState::first);
            }
    }
    return nullptr;
}

bool Animator::holds(const engine::Controller::Condition& condition, const Layer& layer) const {
    if (condition.Parameter.empty()) return layer.Player.Rounds() >= 1;
    return condition.Compare(Get(condition.Parameter), condition.Value);
}

const Clip* Animator::clipOf(const engine::Controller::State& state) const {
    const Clip* clip = state.Clip.Get();
    const auto other = clip ? Clips.find(clip->Name) : Clips.end();
    return other == Clips.end() ? clip : other->second.Get();
}

float Animator::speedOf(const engine::Controller::State& state) const {
    return state.Speed.Parameter.empty() ? state.Speed.Factor : Get(state.Speed.Parameter);
}

template <class... Args>
void Animator::notify(const Layer& layer, void (StateBehaviour::*what)(Animator&, Args...), Args... args) {
    if (layer.Player.Weight <= 0) return;
    for (const auto& behaviour : std::vector(_behaviours))
        if (behaviour && behaviour->isFor(layer.Now->first))
            Guard(typeid(*behaviour), [&] { ((*behaviour).*what)(*this, args...); });
}

bool StateBehaviour::isFor(const std::string& state) const {
    return States.empty() || std::ranges::find(States, state) != States.end();
}

}
