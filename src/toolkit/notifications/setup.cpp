#include "setup.hpp"

#include "column.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/sound_service.hpp"
#include "toolkit/setup.hpp"
#include "tutorial_notification.hpp"
#include "views.hpp"

void toolkit::notifications::Register(engine::Design& design) {
    design.Register<NotificationContainerViewModel, OrientationNotificationDisplayAmountAdjuster,
                    TweenAnimatedNotification, TutorialNotification>();
    design.RegisterForDevelopment<AnimatorAnimatedNotification, NotificationActivatedCondition>();
}

void toolkit::notifications::Bind(engine::Container& base) {
    base.Single<NotificationsData>();
    base.Single<TutorialNotificationCreator>();
}
