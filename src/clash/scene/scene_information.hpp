#pragma once
#include "engine/ui/canvas.hpp"

namespace SFL::Clashes {

// In the battle, y grows towards the castle. In the world, z falls in that direction.
inline glm::vec3 WorldPlace(glm::vec2 battlePlace) { return {battlePlace.x, 0, -battlePlace.y}; }
inline glm::vec2 BattlePlace(glm::vec3 worldPlace) { return {worldPlace.x, -worldPlace.z}; }

// Nodes of the fight's interface that several components need.
struct UIInformation {
    engine::Ref<engine::Node> FullscreenLayer;  // in front of everything, for cards outside of their slots
    engine::Ref<engine::Node> HealthbarLayer;   // behind the upper and lower part of the interface
    engine::Ref<engine::Canvas> MainCanvas;
    DESCRIBE(UIInformation, (FullscreenLayer, HealthbarLayer, MainCanvas))
};

// Nodes of the battlefield that several components need.
struct SceneInformation {
    engine::Ref<engine::Node> ActiveUnitsLayer;  // parent of units and effects; must be at the origin
    DESCRIBE(SceneInformation, (ActiveUnitsLayer))
};

}
