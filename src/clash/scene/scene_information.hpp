#pragma once
#include "engine/ui/canvas.hpp"

namespace SFL::Clashes {

// The places in the fight's interface that its parts share.
struct UIInformation {
    engine::Ref<engine::Node> FullscreenLayer;  // in front of the bands: for a card that has left its slot
    engine::Ref<engine::Node> HealthbarLayer;   // behind them
    engine::Ref<engine::Canvas> MainCanvas;
    DESCRIBE(UIInformation, (FullscreenLayer, HealthbarLayer, MainCanvas))
};

// The places on the battlefield that its parts share.
struct SceneInformation {
    engine::Ref<engine::Node> ActiveUnitsLayer;  // holds units and effects; lies at the origin
    DESCRIBE(SceneInformation, (ActiveUnitsLayer))
};

}
