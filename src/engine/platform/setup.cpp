#include "setup.hpp"

#include "device_info.hpp"
#include "engine/core/input.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "local_achievements.hpp"
#include "local_ads.hpp"
#include "local_networks.hpp"
#include "local_sharing.hpp"
#include "local_store.hpp"
#include "local_web_page.hpp"

namespace engine {

void platform::Register(Design& design) {
    design.Register<LocalAdScreen, LocalStoreShelf, LocalStoreSheet, LocalNetworkSheet>();
    design.Register<LocalAchievementList, LocalAchievementRow, LocalAchievementsSheet>();
    design.Register<LocalShareSheet, LocalWebPage>();
}

void platform::Bind(Container& context) {
    context.Asset<LocalStoreShelf>("LocalStoreShelf");
    context.Asset<LocalAchievementList>("LocalAchievementList");
}

}
