/*
 * Makes the tutorial components known to the design data and provides the services that they
 * share.
 */
#include "setup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "element_focus.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/pointers.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "tutorial_service.hpp"
#include "tutorial_view.hpp"

void shell::tutorials::Register(engine::Design& design) {
    design.Register<Tutorial, TutorialTemplates, TutorialLayer, TutorialFinishedCondition,
                    ConditionalTutorialReactivator, TutorialViewModel, FocusUnitInScrollView>();
    design.Register<ExclusiveBlockableActivator, BlockOnDestroy, ExclusiveBlockableTutorialActivator,
                    RemoveDefaultUnblockIDsDuringTutorial, CallOnAnyTap>();
    // TutorialService handles their absence: without Invoke a step is due as soon as its turn
    // comes, without While it may be seen at any time, and without Solve other code has to call
    // SolveTutorial.
    design.MayLack<TutorialTemplate>({"Invoke", "While", "Solve"});
    design.MayLack<ExclusiveBlockableActivator>({"_until"});
}

void shell::tutorials::Bind(engine::Container& base) {
    // The service, the finished condition and the reactivator work on the same progress, so they
    // need one common repository.
    base.Single<TutorialsDataRepository>();
    base.Single<TutorialRewardSignal>();
    base.Single<TutorialService>();
    base.Single<DelayedActions>();
    base.Single<ElementFocusRepository>();
}
