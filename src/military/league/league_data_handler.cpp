/*
 * Requests an update of the league data when the component starts.
 */
#include "league_data_handler.hpp"

#include "league_service.hpp"

namespace SFL::League {

void LeagueDataHandler::OnStart() { _leagues->UpdateLeagueData(); }

}
