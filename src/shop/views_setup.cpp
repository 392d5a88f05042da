/*
 * Registers the shop's designs, and opens the shop at its diamond tab when the signal for too few
 * diamonds fires.
 */
#include "diamond_costs_button.hpp"
#include "engine/core/container.hpp"
#include "reward_views/reward_looks.hpp"
#include "setup.hpp"
#include "shell/views/views.hpp"

void RegisterRewardViews(engine::Design& design);
void RegisterShopScreens(engine::Design& design);

void RegisterShopViews(engine::Design& design) {
    RegisterRewardViews(design);
    RegisterShopScreens(design);
}

void BindShopViews(engine::Container& base) {
    base.Single<RewardLooks>();
    // The callback keeps a reference to the container and looks up NavigationService only when the
    // signal fires.
    base.Get<NotEnoughDiamondsSignal>().Add([&base] { base.Get<NavigationService>().OpenShopWithDiamondTab(); });
}
