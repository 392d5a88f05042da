/*
 * Connects the achievements with the rest of the game in two steps: one makes their types known to
 * the design, the other fills a container with their objects. The container must already hold the
 * user data when the second step runs, because the achievement data is taken out of it.
 */
#include "setup.hpp"

#include "achievement_checker.hpp"
#include "achievements_screen.hpp"
#include "backend/accounts/social_sign_in.hpp"
#include "backend/time_sync_service.hpp"
#include "economy/producers.hpp"
#include "economy/town_building.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "online_achievements.hpp"
#include "platform_buttons.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/back_actions.hpp"
#include "shell/views/views.hpp"
#include "shop/reward_views/reward_looks.hpp"

void community::achievements::Register(engine::Design& design) {
    design.Register<AchievementTemplates, AchievementPanel, UIAchievements, LocalizeAchievementsCompleted,
                    AchievementNotification, LocalAchievementListing, OnlineAchievementsShowUIButton,
                    OnlineAchievementsSignInOutButton>();
}

void community::achievements::Bind(engine::Container& base) {
    base.Asset<AchievementTemplates>("AchievementTemplates");

    // This binds the "Achievements" member of the user data and not a separate object, so the name
    // must match the one used there.
    base.Instance(base.Get<UserData>().Member<AchievementsData>("Achievements"));
    base.Single<GoogleAchievementService, AchievementService>();
    BindAll<Achievements, GrantReward, OnlineAchievements, AchievementChecker>(base);
}
