#include "interface_conditions.hpp"

void SceneObjectWithNameEnabledCondition::Activate() {
    watch(_signal->Subscribe({this, &SceneObjectWithNameEnabledCondition::onReport}));
    setFulfilled(!_shouldBeEnabled);
}

void SceneObjectWithNameEnabledCondition::onReport(engine::Node& node, bool isEnabled) {
    if (node.Name == ObjectName()) setFulfilled(isEnabled == _shouldBeEnabled);
}
