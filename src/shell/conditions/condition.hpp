#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

// A yes or no that the game can wait for. It watches its sources only while somebody listens, or after somebody asked.
class Condition : public engine::Asset {
public:
    bool ConditionFulfilled();
    engine::Subscription OnConditionFulfilledChange(engine::Callback<> listener);  // may be told before this returns
    engine::Subscription Watch(engine::Callback<> listener);                       // also calls it now

protected:
    virtual void Activate() = 0;  // sets the value, and begins to watch what it depends on
    virtual void Deactivate() {}

    void watch(engine::Subscription source) { _sources.push_back(std::move(source)); }  // as long as it is active
    void setFulfilled(bool isFulfilled);
    void pulse();  // true and at once false again: something happened

private:
    void activateOnce();
    void deactivateIfUnheard();

    enum class State { Inactive, Activating, Active } _state = State::Inactive;
    bool _conditionFulfilled = false;
    engine::Event<> _changed;
    std::vector<engine::Subscription> _sources;
    DESCRIBE(Condition, ())
};

// Holds while all of its members do.
class ConditionSet : public Condition {
protected:
    virtual bool holds() const;
    std::vector<engine::Ref<Condition>> _set;

private:
    void Activate() override;
    void evaluate() { setFulfilled(holds()); }
    DESCRIBE(ConditionSet, (_set), Condition)
};

// Holds while at least one of its members does.
class OrConditionSet : public ConditionSet {
    bool holds() const override;
    DESCRIBE(OrConditionSet, (), ConditionSet)
};

// Holds while none of its members does.
class NoneOfConditionSet : public ConditionSet {
    bool holds() const override;
    DESCRIBE(NoneOfConditionSet, (), ConditionSet)
};

// The conditions of this run. Those of the design data have neither services nor a state: each is copied, with its
// members, when it is first asked for.
class ConditionsData {
public:
    ConditionsData(const engine::Design& design, engine::Container& context) : _design(design), _context(context) {}

    Condition& At(const engine::Ref<Condition>& designed) { return At<Condition>(designed->Name); }

    // Also for other assets: the conditions that such a copy names are this run's.
    template <class T> T& At(const std::string& name) { return dynamic_cast<T&>(copyOf(name)); }

private:
    engine::Asset& copyOf(const std::string& name);

    const engine::Design& _design;
    engine::Container& _context;
    engine::Assets _copies;
};
