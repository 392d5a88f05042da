#include "setup.hpp"

#include "awards.hpp"
#include "backend/time_sync_service.hpp"
#include "community/achievements/achievements.hpp"
#include "engine/design/register.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/config/config_loader.hpp"
#include "service_tests.hpp"
#include "shell/scenes/scene_data.hpp"
#include "terminal.hpp"
#include "view_tests.hpp"

void devtools::features::Register(engine::Design& design) {
    design.Register<DictTest, EncryptionTest, AchievementTest, ProductionBonusTest, TimeTest, LoadingScreenTest>();
    design.Register<WheelDebug, UserSelection, AnchoredPositionDisplay, TimeLineKeyboardInputStarter, AwardTester>();
    design.Register<Terminal, LoggerController>();
}
