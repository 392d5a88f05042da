#include "bind_achievements.hpp"

#include "backend/time_sync_service.hpp"
#include "community/achievements/achievements.hpp"
#include "community/achievements/setup.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/local_achievements.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"

void BindShippedAchievements(engine::Container& context) {
    engine::Design& design = context.Get<engine::Design>();
    design.Register<AchievementTemplates>();
    design.Load("design/templates/community");
    design.Load("design/templates/platform");
    engine::Assets copies;
    const auto& list =
        dynamic_cast<const engine::LocalAchievementList&>(design.CopyAsset("LocalAchievementList", copies));
    context.Get<engine::LocalAchievementList>().Achievements = list.Achievements;
    context.Single<BossTownDataRepository>();
    community::achievements::Bind(context);
}
