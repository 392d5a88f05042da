/*
 * Registers the achievement types with the engine's design and places the achievement objects in a
 * dependency container. Binding starts with a copy of the template asset, goes on with the
 * achievement data inside the user data, and ends with the achievement service and the other
 * classes. It fetches the design and the user data from the container, so both must be bound
 * beforehand.
 */
#include "engine/design/register.hpp"

#include "achievement_checker.hpp"
#include "achievements_screen.hpp"
#include "backend/accounts/social_sign_in.hpp"
#include "backend/time_sync_service.hpp"
#include "economy/producers.hpp"
#include "economy/town_building.hpp"
#include "economy/wallets.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "online_achievements.hpp"
#include "platform_buttons.hpp"
#include "setup.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/back_actions.hpp"
#include "shell/views/views.hpp"
#include "shop/reward_views/reward_looks.hpp"

void RegisterAchievements(engine::Design& design) {
    design.Register<AchievementTemplates, AchievementPanel, UIAchievements, LocalizeAchievementsCompleted,
                    AchievementNotification, LocalAchievementListing, OnlineAchievementsShowUIButton,
                    OnlineAchievementsSignInOutButton>();
}

void BindAchievements(engine::Container& base) {
    struct AchievementAssets : engine::Assets {};
    AchievementAssets assets{base.Get<engine::Design>().CopyAssets({"AchievementTemplates"})};
    // The cast to a reference throws std::bad_cast for an asset of another type, so binding stops
    // here instead of passing on a null template.
    base.Instance(dynamic_cast<AchievementTemplates&>(*assets.at("AchievementTemplates")));
    // Moved last, because the lookup above needs the filled collection.
    base.Instance(std::move(assets));

    base.Instance(base.Get<UserData>().Member<AchievementsData>("Achievements"));
    base.Single<GoogleAchievementService, AchievementService>();
    BindAll<Achievements, GrantReward, OnlineAchievements, AchievementChecker>(base);
}
