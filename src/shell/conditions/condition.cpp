#include "condition.hpp"

#include "engine/core/assign.hpp"
#include "engine/core/names.hpp"
#include "engine/design/reader.hpp"

bool Condition::ConditionFulfilled() {
    activateOnce();
    return _conditionFulfilled;
}

engine::Subscription Condition::OnConditionFulfilledChange(engine::Callback<> listener) {
    const auto listening = std::make_shared<engine::Subscription>(_changed.Subscribe(std::move(listener)));
    activateOnce();
    return engine::Subscription([self = engine::Ref(this), listening] {
        listening->End();
        if (self) self->deactivateIfUnheard();
    });
}

engine::Subscription Condition::Watch(engine::Callback<> listener) {
    activateOnce();
    engine::Subscription listening = OnConditionFulfilledChange(listener);
    listener();
    return listening;
}

void Condition::setFulfilled(bool isFulfilled) {
    if (engine::Assign(_conditionFulfilled, isFulfilled)) _changed();
}

void Condition::pulse() {
    setFulfilled(true);
    setFulfilled(false);
}

void Condition::activateOnce() {
    if (_state != State::Inactive) return;
    _state = State::Activating;
    Activate();
    _state = State::Active;
}

void Condition::deactivateIfUnheard() {
    if (_state != State::Active || !_changed.IsEmpty()) return;
    _state = State::Inactive;
    _sources.clear();
    Deactivate();
}

static bool isFulfilled(const engine::Ref<Condition>& member) { return member->ConditionFulfilled(); }

bool ConditionSet::holds() const { return std::ranges::all_of(_set, isFulfilled); }
bool OrConditionSet::holds() const { return std::ranges::any_of(_set, isFulfilled); }
bool NoneOfConditionSet::holds() const { return std::ranges::none_of(_set, isFulfilled); }

void ConditionSet::Activate() {
    for (const auto& member : _set)
        keepWhileActive(member->OnConditionFulfilledChange({this, &ConditionSet::evaluate}));
    evaluate();
}

engine::Asset& ConditionsData::copyOf(const std::string& name) {
    if (const auto known = _copies.find(name); known != _copies.end()) return *known->second;
    const engine::Names before = engine::KeysOf(_copies);
    const auto isNew = [&](const std::string& each) { return !std::ranges::binary_search(before, each); };
    try {
        engine::Reader reader(_design, _copies);
        reader.GetAsset({"asked for as a condition", name});
        reader.ThrowMistakes();
        for (const std::string& each : engine::KeysOf(_copies))
            if (isNew(each)) _design.Construct(*_copies.at(each), _context);
    } catch (...) {
        // Removes the copies that have no services yet.
        std::erase_if(_copies, [&](const auto& copy) { return isNew(copy.first); });
        throw;
    }
    return *_copies.at(name);
}
