#include "setup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "camera.hpp"
#include "clash/field/effects.hpp"
#include "clash/field/setup.hpp"
#include "clash/hand/setup.hpp"
#include "engine/core/scenes.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "flow.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "in_fight.hpp"
#include "installer.hpp"
#include "military/chests/chest_inventory.hpp"
#include "navigation.hpp"
#include "player_views.hpp"
#include "settings.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "shell/sound_service.hpp"
#include "timer_views.hpp"

void clash::scene::Register(engine::Design& design) {
    using namespace SFL::Clashes;
    clash::field::Register(design);
    clash::hand::Register(design);
    design.Register<ClashSceneInstaller, GameSceneService, SFL::StateEventHandler, DummyGameStartView,
                    FightSoundHandler, GameFieldBoundary, CameraPositionAdjustment>();
    design.Register<FightSettingsButton, FightSettingsScreen, FightStopContinue>();
    design.Register<PlayerInfoView, DefenderView, AttackerResourcesView, FightTimeLocalizeable>();
    design.Register<ImagewatchTimerView, CardDrawImagewatch>();
    design.RegisterForDevelopment<StopwatchTimerView, SliderTimerView, EventTimerView>();
    design.Register<SFL::Communication::DeactivateInFight, SFL::Communication::HideInFight>();
}

void clash::scene::Bind(engine::Container& base) {
    using namespace SFL::Clashes;
    base.Single<ClashNavigationHandler, IClashNavigationHandler>();
    base.Single<SaveAfterFight>();
    base.Single<PauseDuringSaveCheck>();
}
