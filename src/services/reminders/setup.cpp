#include "setup.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/kingdom_data.hpp"
#include "economy/timed_bonus.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/records/preferences.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "kingdom_map/boss_towns/boss_town_templates.hpp"
#include "military/chests/chest_inventory.hpp"
#include "notification_handler.hpp"
#include "shop/daily_bonus.hpp"

void services::reminders::Register(engine::Design& design) {
    design.Register<NotificationHandler, NotificationTester>();
}

void services::reminders::Bind(engine::Container& base) {
    base.Single<Quillop::Modules::NotificationModule>();
    base.Single<NotificationService>();
}
