#include "conditional_components.hpp"

void DestroyOnConditionTrue::OnStart() {
    Keep(_conditions->At(_conditionTemplate).Watch({this, &DestroyOnConditionTrue::check}));
}

void DestroyOnConditionTrue::check() {
    if (_objectToDestroy && _conditions->At(_conditionTemplate).ConditionFulfilled()) _objectToDestroy->Destroy();
}

void SwitchOnCondition::OnCreated() {
    if (_decidesOnce) switchNodes();
    else Keep(_conditions->At(_condition).Watch({this, &SwitchOnCondition::switchNodes}));
}

void SwitchOnCondition::switchNodes() {
    const bool holds = _conditions->At(_condition).ConditionFulfilled();
    for (const auto& node : _whenTrue) node->SetActive(holds);
    for (const auto& node : _whenFalse) node->SetActive(!holds);
}

void ConditionalViewDisplayer::Construct(ConditionsData& conditions, ViewService& views) {
    _conditions = &conditions;
    _views = &views;
}

void ConditionalViewDisplayer::OnStart() {
    for (ViewControlEntry& entry : _entries) {
        if (_conditions->At(entry._dontShowAnymoreCondition).ConditionFulfilled()) continue;
        Condition& show = _conditions->At(entry._showCondition);
        if (show.ConditionFulfilled()) queue(entry);
        else entry.Waiting = show.OnConditionFulfilledChange([this, &entry] { queue(entry); });
    }
}

void ConditionalViewDisplayer::OnFrame(float) {
    const ViewControlEntry* entry = std::exchange(_next, _queue.empty() ? nullptr : _queue.front());
    if (_next) _queue.pop_front();
    if (entry) _views->GetStack(entry->_viewStackType).This(entry->_viewType);
}

void ConditionalViewDisplayer::queue(ViewControlEntry& entry) {
    _queue.push_back(&entry);
    entry.Waiting.End();
}
