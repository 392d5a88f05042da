/*
 * Registers the conditions and effects that tutorials use in towns, so that one call covers them
 * all.
 */
#include "setup.hpp"

#include "engine/design/register.hpp"
#include "foundation/config/config_service.hpp"
#include "shop/inventory.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "town_conditions.hpp"
#include "town_view/buildings.hpp"
#include "tutorial_effects.hpp"

void town_view::tutorials::Register(engine::Design& design) {
    // TownCondition and ProducerCondition are left out because they are abstract: only their
    // subclasses say what passes.
    design.Register<TownUnderConstructionCondition, TownFinishedBuildingCondition, TownAffordableCondition,
                    TownLevelReachedCondition, TownLevelLessThanCondition, TownHallUnlockedCondition,
                    HelperHiredCondition, BuildingSelectedCondition, ProducerSelectedCondition,
                    ProducerOutputLevelReachedCondition, ProducerOutputUpgradePossibleCondition,
                    ProducerTickFinishedCondition, TownLoadingCondition, TownLoadedCondition>();
    // The two TownContent conditions compare the name of a scene, unlike TownLoadingCondition and
    // TownLoadedCondition above, which compare the id of a town.
    design.RegisterForDevelopment<ProducerEfficiencyLargerEqualsCondition, ProducerTappedFactorLargerAsCondition,
                                  TownContentLoadingCondition, TownContentLoadedCondition>();
    design.Register<FocusBuilding, FocusPoint, FocusRegionTownOnTutorialSolve, TutorialAddItem, ClearSelection,
                    TopUpMoney, TutorialUIParticleEffect, TutorialRewardLabel, ProducerTaskText>();
}
