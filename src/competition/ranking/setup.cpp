/*
 * Registers the ranking's row type and its paged list type with the engine's design in a single
 * call.
 */
#include "setup.hpp"

#include "competition/setup.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/label.hpp"
#include "profile/profile_data.hpp"
#include "ranking.hpp"
#include "shell/texts/localizer.hpp"
#include "toolkit/pictures/player_picture.hpp"

void competition::ranking::Register(engine::Design& design) { design.Register<RankingItem, AsyncScrollerRanking>(); }
