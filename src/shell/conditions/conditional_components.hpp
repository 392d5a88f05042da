#pragma once
#include <deque>

#include "condition.hpp"
#include "shell/views/views.hpp"

// Destroys a node as soon as a condition is fulfilled.
class DestroyOnConditionTrue : public engine::Component {
public:
    void Construct(ConditionsData& conditions) { _conditions = &conditions; }

private:
    void OnStart() override;
    void check();

    ConditionsData* _conditions = nullptr;
    engine::Ref<engine::Node> _objectToDestroy;
    engine::Ref<Condition> _conditionTemplate;
    DESCRIBE(DestroyOnConditionTrue, (_objectToDestroy, _conditionTemplate))
};

// Switches some nodes on while a condition is fulfilled, and others while it is not. With _decidesOnce, only the state
// at its creation counts.
class SwitchOnCondition : public engine::Component {
public:
    void Construct(ConditionsData& conditions) { _conditions = &conditions; }

private:
    void OnCreated() override;
    void switchNodes();

    ConditionsData* _conditions = nullptr;
    engine::Ref<Condition> _condition;
    std::vector<engine::Ref<engine::Node>> _whenTrue, _whenFalse;
    bool _decidesOnce = false;
    DESCRIBE(SwitchOnCondition, (_condition, _whenTrue, _whenFalse, _decidesOnce))
};

// Opens views when their conditions are fulfilled: each view once at most, and one view per frame.
class ConditionalViewDisplayer : public engine::Component {
public:
    void Construct(ConditionsData& conditions, ViewService& views);

private:
    struct ViewControlEntry {
        ViewStackType _viewStackType = ViewStackType::ScreenStack;
        ViewType _viewType = ViewType::Undefined;
        engine::Ref<Condition> _showCondition, _dontShowAnymoreCondition;
        engine::Subscription Waiting;
        DESCRIBE(ViewControlEntry, (_viewStackType, _viewType, _showCondition, _dontShowAnymoreCondition))
    };
    void OnStart() override;
    void OnFrame(float seconds) override;
    void queue(ViewControlEntry& entry);

    ConditionsData* _conditions = nullptr;
    ViewService* _views = nullptr;
    std::vector<ViewControlEntry> _entries;
    std::deque<const ViewControlEntry*> _queue;
    const ViewControlEntry* _next = nullptr;  // taken from the queue, and opened in the next frame
    DESCRIBE(ConditionalViewDisplayer, (_entries))
};
