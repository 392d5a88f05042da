#include "unlocks.hpp"

Condition* UnlockConditionsTemplateRepository::GetUnlockConditionByUnlockConditionType(UnlockConditionType type) {
    const auto& all = _conditions.At<UnlockConditionTemplates>("UnlockConditionTemplates").Conditions;
    const auto found = all.find(type);
    if (found != all.end()) return found->second.Get();
    throw std::out_of_range("There is no condition for unlockConditionType " + engine::NameOf(type));
}

bool UnlockConditionsTemplateRepository::IsUnlocked(UnlockConditionType type) {
    Condition* condition = GetUnlockConditionByUnlockConditionType(type);
    return !condition || condition->ConditionFulfilled();
}

engine::Subscription UnlockConditionsTemplateRepository::Watch(UnlockConditionType type, engine::Callback<> listener) {
    if (Condition* condition = GetUnlockConditionByUnlockConditionType(type)) return condition->Watch(listener);
    listener();
    return {};
}
