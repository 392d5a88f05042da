#include "setup.hpp"

#include "clash/matchmaking/deck_creation.hpp"
#include "clash/matchmaking/rigged_fights.hpp"
#include "clash/scene/navigation.hpp"
#include "debug_controls.hpp"
#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "engine/core/scenes.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/messaging_service.hpp"
#include "military/services/deck_components.hpp"
#include "military/services/military_service.hpp"
#include "shell/views/popups.hpp"
#include "shell/views/views.hpp"
#include "test_decks.hpp"
#include "test_fight.hpp"
#include "trial_units.hpp"
#include "unit_tester.hpp"

void devtools::fights::Register(engine::Design& design) {
    using namespace SFL::DebugOnly;
    using namespace SFL::DebugOnly::DummyDeckLoader;
    design.Register<DestroyIfNotCheatBuild, DebugBehaviour, TimerControlView, AICardDisplay>();
    design.Register<BaseSceneLoader, FightBaseInstaller, GlobalParameterSetter, LoadTestFightButton, TestFightStart>();
    design.Register<DummyDeckCard, DummyDeckCardSlot, DummyDeckCardList, DummyDeckSwitchButton, DummyGlowActivator,
                    DummyTextColorSwitcher, StartClashButton, ScriptedFightButton>();
    design.Register<TrialDecks, TrialUnits, RareTurnRules>();
    design.Register<UnitTestInstaller, UnitAnimationTester, UnitTestDummy, UnitTestCameraMovement>();
}
