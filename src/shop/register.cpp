#include "engine/design/register.hpp"

#include "catalogue.hpp"
#include "diamond_costs_button.hpp"
#include "economy/wallets.hpp"
#include "engine/ui/sprites.hpp"
#include "reward_templates.hpp"
#include "setup.hpp"

void RegisterShop(engine::Design& design) {
    design.Register<ShopCatalogue, RewardTemplates, DiamondCostsButton, TrackingID>();
}
