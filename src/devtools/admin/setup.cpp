/*
 * Makes the admin component types known to the engine's design, in one call for each group of
 * related types. A type that is missing from these lists is not registered here.
 */
#include "setup.hpp"

#include "backend_testers.hpp"
#include "cheats_only.hpp"
#include "engine/design/register.hpp"
#include "push_config.hpp"
#include "season_panel.hpp"

void devtools::admin::Register(engine::Design& design) {
    design.Register<MatchBackendTester, SeasonBackendTester, ChatConfigBackendTester, ChatTester, AccountTester>();
    design.Register<BackendTestSaveLoad, SaveLoadTest, TestRankingItem, TestRankings, RankingTest>();
    design.Register<PushQuillopConfig, PushConfig, CheatsOnly>();
    design.Register<WonderSeasonDataEntry, WonderSeasonDataContainer, WonderSeasonAdminController>();
}
