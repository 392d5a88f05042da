/*
 * Binds the types behind the wonder, from its data to its donor ranking, to the given container.
 * The views are not among them; they receive such objects as parameters of their Construct
 * methods.
 */
#include "backend/endpoints/season_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "competition/setup.hpp"
#include "donor_ranking.hpp"
#include "economy/wallets.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "season_cycle.hpp"
#include "shop/daily_uses.hpp"
#include "shop/rewards.hpp"
#include "wonder_service.hpp"

void BindWonder(engine::Container& base) {
    BindAll<WonderDataRepository, WonderService, WonderRepository, WonderViewModel, WonderRewardService>(base);
    BindAll<WonderGradeCalculator, WonderTimer, WonderRanking>(base);
}
