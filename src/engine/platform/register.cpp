#include "engine/design/register.hpp"

#include "engine/core/input.hpp"
#include "local_achievements.hpp"
#include "local_ads.hpp"
#include "local_networks.hpp"
#include "local_store.hpp"

namespace engine {

void RegisterStandIns(Design& design) {
    design.Register<LocalAdScreen, LocalStoreShelf, LocalStoreSheet, LocalNetworkSheet>();
    design.Register<LocalAchievementList, LocalAchievementRow, LocalAchievementsSheet>();
}

}
