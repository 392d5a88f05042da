#include "league_player_view.hpp"

#include "economy/kingdom_data.hpp"
#include "military/league/league_service.hpp"
#include "profile/alias.hpp"
#include "toolkit/pictures/player_picture.hpp"

namespace SFL::Clashes::Matchmaking {

void LeaguePlayerView::UpdateViewToOpponent(const MatchData& match) {
    UpdateView(match.OpponentLeagueData, match.OpponentProfileData);
}

void LeaguePlayerView::UpdateView(const League::LeagueData& standing, const Profile::ProfileData& profile) {
    paint(standing.CurrentPlayerLeague);
    AdjustValues(standing, profile);
}

void LeaguePlayerView::AdjustValues(const League::LeagueData& standing, const Profile::ProfileData& profile) {
    const int rank = standing.CurrentPlayerRank;
    engine::LogInfo(Format("Other player rank: {0}", rank));
    engine::LogInfo(Format("Other player score: {0}", *standing.CurrentPlayerScore));
    _score->SetText(std::to_string(*standing.CurrentPlayerScore));
    _rank->Show({rank > 0 ? "military.league.place" : "military.league.unranked"}, rank);
    _name->SetText(profile.PlayerName);
    _kingdomLevel->SetParameters(profile.KingdomLevelData);
    _portraitImage->ShowSource(profile.PlayerImage);
}

void OwnLeagueCard::Construct(const League::LeagueData& standing, League::LeagueService& leagues,
                              const PlayerAliasViewModel& alias, const KingdomData& kingdom) {
    _standing = &standing;
    _leagues = &leagues;
    _alias = &alias;
    _kingdom = &kingdom;
}

void OwnLeagueCard::OnStart() {
    for (const auto* value :
         {&_standing->CurrentPlayerLeague, &_standing->CurrentPlayerRank, &_standing->CurrentPlayerScore})
        Keep(value->Subscribe({this, &OwnLeagueCard::show}));
    show();
    _leagues->UpdateLeagueData();
}

// As on the military screen, a player without a name has no place.
void OwnLeagueCard::show() {
    League::LeagueData standing = *_standing;
    if (!standing.IsRanked || !_alias->HasAlias()) standing.CurrentPlayerRank = 0;
    _card->UpdateView(standing, {_kingdom->Level, _alias->Image(), _alias->PlayerName()});
}

}
