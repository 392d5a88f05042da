#pragma once
#include "condition.hpp"

// Removes a node as soon as a condition holds.
class DestroyOnConditionTrue : public engine::Component {
public:
    void Construct(ConditionsData& conditions) { _conditions = &conditions; }

private:
    void OnStart() override;
    void check();

    ConditionsData* _conditions = nullptr;
    engine::Ref<engine::Node> _objectToDestroy;
    engine::Ref<Condition> _conditionTemplate;
    engine::Subscription _watching;
    DESCRIBE(DestroyOnConditionTrue, (_objectToDestroy, _conditionTemplate))
};
