/*
 * A click on a ranking button stores a league in the shared MilitaryRanking, and the banner, the
 * loader and the rows read it from there through pointers. The banner repaints when it is enabled,
 * the loader asks the server for one page at a time and turns the answer into RankingEntry rows,
 * and each row is tinted in the colours of that league. The button has to write before the others
 * read, because MilitaryRanking has no event that reports a change.
 */
#include "league_ranking.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "military/league/league_design_settings.hpp"

namespace SFL::MilitaryView::Ranking {

void RankingButton::OnButtonClicked() {
    // Stored before the base class handles the click, so that whatever the click opens finds the
    // new league and not the previous one.
    _ranking->League = league();
    MilitaryButton::OnButtonClicked();
}

void MilitaryRankingView::Construct(const MilitaryRanking& ranking, const ConfigService& config) {
    _ranking = &ranking;
    _configService = &config;
}

void MilitaryRankingView::OnEnabled() {
    Paint(_ranking->League);
    _leagueName->Show(League::LeagueName(*_configService, _ranking->League));
    _leagueThreshhold->SetLeague(_ranking->League);
}

void AsyncMilitaryRankingLoader::Construct(const MilitaryRanking& ranking, MatchBackend& matches,
                                           const BackendUser& user) {
    _ranking = &ranking;
    _matches = &matches;
    _user = &user;
}

void AsyncMilitaryRankingLoader::LoadItems(int startIndex, int number,
                                           engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                                           engine::Callback<> loadingFailed) {
    const auto onError = [loadingFailed](const RequestError& error) {
        engine::LogError("League loading failed: " + error.message);
        loadingFailed();
    };
    // Copies the callbacks and the user pointer instead of capturing this, so the lambda itself
    // does not need the loader once the request is sent. The BackendUser must still exist when the
    // answer arrives.
    const auto onAnswer = [loadingSucceeded, onError, user = _user](const GetMilitaryRanksResponse& answer) {
        // An answer without success takes the same path as a failed request, so the caller gets
        // loadingFailed in both cases.
        if (!answer.success) {
            onError({"refused"});
            return;
        }
        std::vector<RankingEntry> rows;
        for (const MilitaryRank& entry : answer.ranks) {
            // The server counts ranks from 0 and the rows from 1, so rank 0 becomes 1. The largest
            // int would overflow in that step, so such an entry is left out, and a page can hold
            // fewer rows than were requested.
            if (entry.rank == std::numeric_limits<int>::max()) continue;
            rows.push_back(RankingEntry::From(entry, entry.rank + 1));
            rows.back().IsMyRanking = entry.chatRoom == user->UserId();
        }
        loadingSucceeded(rows);
    };
    _matches->GetRanks(_ranking->League, startIndex, number).Then(onAnswer, onError);
}

void MilitaryRankingItem::Construct(const MilitaryRanking& ranking, const Settings::LeagueDesignSettings& designs) {
    _ranking = &ranking;
    _leagueDesignSettings = &designs;
}

void MilitaryRankingItem::paint(const RankingEntry& entry) {
    const Settings::LeagueDesignSettings& designs = *_leagueDesignSettings;
    const int league = _ranking->League;
    // The shade follows the rank and not the position in the list, so a row keeps it wherever its
    // page starts.
    const bool isOdd = entry.Rank % 2 != 0;
    _background->Tint = isOdd ? designs.GetLeagueLightColor(league) : designs.GetLeagueLightColorVariant(league);
    for (const auto& image : _darkBackgroundImages)
        image->Tint = isOdd ? designs.GetLeagueDarkColor(league) : designs.GetLeagueDarkColorVariant(league);
    for (const auto& image : _innerBorderImages) image->Tint = designs.GetLeagueInnerBorderColor(league);
    for (const auto& image : _outerBorderImages) image->Tint = designs.GetLeagueOuterBorderColor(league);

    const engine::TextStyle* style = designs.GetLeagueDefaultTextMaterial(league);
    // Without a text style the texts stay as they are; the frame is already tinted by then.
    if (!style) return;
    _rankText->Style = *style;
    _scoreText->Style = *style;
    _nameText->Fill = style->Fill;  // only the colour, because a text style could enable markup in a player's name
}

}
