#pragma once
#include "match_data.hpp"
#include "military/league/league_card_view.hpp"
#include "shell/texts/localize.hpp"

class KingdomData;
class PlayerAliasViewModel;
class PlayerPicture;
namespace SFL::League {
class LeagueService;
}

namespace SFL::Clashes::Matchmaking {

// Shows a player's portrait, name, kingdom level, score and rank, in the colours of their league.
class LeaguePlayerView : public League::LeagueCardView {
public:
    void UpdateViewToOpponent(const MatchData& match);
    void UpdateView(const League::LeagueData& standing, const Profile::ProfileData& profile);

private:
    void AdjustValues(const League::LeagueData& standing, const Profile::ProfileData& profile);

    engine::Ref<engine::Label> _score, _name;
    engine::Ref<Localize> _rank, _kingdomLevel;
    engine::Ref<PlayerPicture> _portraitImage;
    DESCRIBE(LeaguePlayerView, (_score, _name, _rank, _kingdomLevel, _portraitImage, UpdateViewToOpponent),
             League::LeagueCardView)
};

// Shows the player's own values on a league card, and asks the server for the latest ones.
class OwnLeagueCard : public engine::Component {
public:
    void Construct(const League::LeagueData& standing, League::LeagueService& leagues,
                   const PlayerAliasViewModel& alias, const KingdomData& kingdom);

private:
    void OnStart() override;
    void show();

    engine::Ref<LeaguePlayerView> _card;
    const League::LeagueData* _standing = nullptr;
    League::LeagueService* _leagues = nullptr;
    const PlayerAliasViewModel* _alias = nullptr;
    const KingdomData* _kingdom = nullptr;
    DESCRIBE(OwnLeagueCard, (_card))
};

}
