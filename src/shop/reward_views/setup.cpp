#include "setup.hpp"

#include "engine/design/register.hpp"
#include "reward_displays.hpp"
#include "reward_particles.hpp"
#include "shop/rewards.hpp"

void shop::reward_views::Register(engine::Design& design) {
    design.Register<RewardDisplay, ProfileImageRewardDisplay, RewardClaimer, RewardCounterTarget>();
    design.MayLack<RewardClaimer>({"_entry"});
}
