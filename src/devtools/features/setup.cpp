#include "setup.hpp"

#include "awards.hpp"
#include "backend/request_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "community/achievements/achievements.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/config/config_loader.hpp"
#include "piece_tests.hpp"
#include "service_tests.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/sound_service.hpp"
#include "terminal.hpp"
#include "view_tests.hpp"

void devtools::features::Register(engine::Design& design) {
    design.Register<DictTest, EncryptionTest, AchievementTest, ProductionBonusTest, TimeTest, LoadingScreenTest>();
    design.Register<WheelDebug, UserSelection, AnchoredPositionDisplay, TimeLineKeyboardInputStarter, AwardTester>();
    design.Register<NotificationTest, NotificationActionTest, ThreadTest, PictureCacheTest>();
    design.Register<Terminal, LoggerController>();
}
