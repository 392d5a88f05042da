/*
 * Makes the conditions, pointers and effects of the fight lessons known to the design through a
 * single call of Register. The types are passed purely as template arguments, and no component is
 * created here. The headers of the lessons are included because a type must be declared before a
 * list can name it.
 */
#include "setup.hpp"

#include "clash/matchmaking/match_data.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "fight_conditions.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "lesson_effects.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/upgrade_manager.hpp"
#include "pointers.hpp"
#include "shell/tutorials/element_focus.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shell/views/views.hpp"
#include "shop/inventory.hpp"

void clash::tutorial::Register(engine::Design& design) {
    design.Register<FightActiveCondition, FightStartedCondition, FightWonCondition, FightTimeCondition,
                    CurrentManaCondition, CardsAmountInHandCondition, CardHandFullCondition, CardAmountInDeckCondition,
                    NoCardsInDeckCondition, UnitAffordableCondition, UnitFaildToPlayCondition, FastDrawCondition,
                    CardDiscardedCondition, UnitDiedCondition, UnitPlayedCondition>();
    design.Register<TryedDoublingUnitInLaneTriggeredCondition, TryedDraggingLockedUnitCondition,
                    TryedRemovingManatoryCardTriggeredCondition>();
    // These are all the components that pointers.hpp declares, so a new one there belongs in this
    // list too.
    design.Register<TutorialDragFingerController, TutorialDragFingerPositionsSetter, NamedScreenPositionSetter,
                    OverlayUIToNamedPosition, TransformScreenPositionSetter, TrailOfDots, FadeWhilePressed,
                    HandCardPicture>();
    design.Register<TutorialFightsController, SendPauseSignalAfterSeconds, UnpauseFightOnDestroy, HighlightLane,
                    SolveTutorialAfterSeconds, OverrideChestRewardOnStart, TutorialAddKeysForChestInSlot,
                    TopUpExperience, CloseScreenViewsOnDestroy>();
}
