#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

// Something in the game that is true or false, and can be waited for. It watches its sources only while it has
// listeners, and from the first ConditionFulfilled on.
class Condition : public engine::Asset {
public:
    bool ConditionFulfilled();
    // May call the listener before it returns.
    engine::Subscription OnConditionFulfilledChange(engine::Callback<> listener);
    engine::Subscription Watch(engine::Callback<> listener);  // also calls the listener at once

protected:
    virtual void Activate() = 0;  // sets the value, and subscribes to everything that can change it
    virtual void Deactivate() {}

    // Ends the subscription when the condition is no longer active.
    void keepWhileActive(engine::Subscription source) { _sources.push_back(std::move(source)); }
    void setFulfilled(bool isFulfilled);
    void pulse();  // becomes true and at once false again, for something that happens in a moment

private:
    void activateOnce();
    void deactivateIfUnheard();

    enum class State { Inactive, Activating, Active } _state = State::Inactive;
    bool _conditionFulfilled = false;
    engine::Event<> _changed;
    std::vector<engine::Subscription> _sources;
    DESCRIBE(Condition, ())
};

// Fulfilled while all of its members are.
class ConditionSet : public Condition {
protected:
    virtual bool holds() const;
    std::vector<engine::Ref<Condition>> _set;

private:
    void Activate() override;
    void evaluate() { setFulfilled(holds()); }
    DESCRIBE(ConditionSet, (_set), Condition)
};

// Fulfilled while at least one of its members is.
class OrConditionSet : public ConditionSet {
    bool holds() const override;
    DESCRIBE(OrConditionSet, (), ConditionSet)
};

// Fulfilled while none of its members is.
class NoneOfConditionSet : public ConditionSet {
    bool holds() const override;
    DESCRIBE(NoneOfConditionSet, (), ConditionSet)
};

// The conditions of this run. Those in the design data have neither services nor a state: each is copied, together with
// its members, when it is first used.
class ConditionsData {
public:
    ConditionsData(const engine::Design& design, engine::Container& context) : _design(design), _context(context) {}

    Condition& At(const engine::Ref<Condition>& designed) { return At<Condition>(designed->Name); }

    // This also works for other assets that contain conditions: the copy refers to the conditions of this run.
    template <class T> T& At(const std::string& name) { return dynamic_cast<T&>(copyOf(name)); }

private:
    engine::Asset& copyOf(const std::string& name);

    const engine::Design& _design;
    engine::Container& _context;
    engine::Assets _copies;
};
