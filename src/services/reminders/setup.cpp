#include "setup.hpp"

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/records/preferences.hpp"
#include "notification_handler.hpp"

void services::reminders::Register(engine::Design& design) {
    design.Register<NotificationHandler>();
    design.RegisterForDevelopment<NotificationTester>();
}

void services::reminders::Bind(engine::Container& base) {
    base.Single<RemindersWanted>();
    base.Single<Quillop::Modules::NotificationModule>();
    base.Single<NotificationService>();
}
