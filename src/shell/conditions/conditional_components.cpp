#include "conditional_components.hpp"

void DestroyOnConditionTrue::OnStart() {
    _watching = _conditions->At(_conditionTemplate).Watch({this, &DestroyOnConditionTrue::check});
}

void DestroyOnConditionTrue::check() {
    if (_objectToDestroy && _conditions->At(_conditionTemplate).ConditionFulfilled()) _objectToDestroy->Destroy();
}
