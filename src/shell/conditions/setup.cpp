#include "setup.hpp"

#include "blockable_buttons.hpp"
#include "celebrations.hpp"
#include "conditional_components.hpp"
#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "interface_conditions.hpp"

void shell::conditions::Register(engine::Design& design) {
    design.Register<AdvisorSpeechSignaler, ConditionSet, OrConditionSet, NoneOfConditionSet, UnlockConditionTemplates,
                    BlockableButton, BlockAndUnlockableButton, DestroyOnConditionTrue, SwitchOnCondition>();
    design.Register<SceneObjectEnabledSignaler, SceneObjectWithNameEnabledCondition, PrefabInstanceEnabledCondition>();
    design.RegisterForDevelopment<ConditionalViewDisplayer>();
    design.Register<PopupViewEnabledSignaler, PopupViewEnabledCondition, ViewActiveCondition,
                    PopupCollectButtonTapedCondition, PopupCloseButtonTapedCondition>();
}

void shell::conditions::Bind(engine::Container& base) {
    base.Single<Celebrations>();
    base.Instance(ConditionsData(base.Get<engine::Design>(), base));
    base.Single<UnlockConditionsTemplateRepository>();
    base.Single<BlockableService>();
    base.Single<SceneObjectEnabledSignal>();
    base.Single<ComponentEnabledSignal>();
}
