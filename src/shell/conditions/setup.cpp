#include "setup.hpp"

#include "blockable_buttons.hpp"
#include "conditional_components.hpp"
#include "engine/register.hpp"
#include "interface_conditions.hpp"

void RegisterConditions(engine::Design& design) {
    design.Register<ConditionSet, OrConditionSet, UnlockConditionTemplates, BlockableButton, BlockAndUnlockableButton,
                    DestroyOnConditionTrue>();
    design.Register<SceneObjectEnabledSignaler, SceneObjectWithNameEnabledCondition, PrefabInstanceEnabledCondition,
                    PopupViewEnabledSignaler, PopupViewEnabledCondition>();
}

void BindConditions(engine::Container& base) {
    base.Instance(ConditionsData(base.Get<engine::Design>(), base));
    base.Single<UnlockConditionsTemplateRepository>();
    base.Single<BlockableService>();
    base.Single<SceneObjectEnabledSignal>();
    base.Single<ComponentEnabledSignal>();
}
