/*
 * Registers the components of the fight's end with the engine's design: the result popup with its
 * texts, chest picture and logo animation, the view that opens it, and the offer and popup for a
 * chest that is still unclaimed.
 */
#include "setup.hpp"

#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "fight_end_popup.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/reward_config.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/fight_reward_database.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/rewards.hpp"

void clash::fight_end::Register(engine::Design& design) {
    using namespace SFL::Clashes::Matchmaking;
    design.Register<SFL::Clashes::DummyGameOverView, FightEndPopup, FightEndText, FightEndRewardImage,
                    FightEndAnimation, SFL::Clashes::UnclaimedChestOffer, SFL::Clashes::UnclaimedChestPopup>();
}
