#pragma once
// The military screen's tab that lists the players of one league.
#include "competition/ranking/ranking.hpp"
#include "military/screen/military_screen.hpp"
#include "standing_displays.hpp"

class BackendUser;
class MatchBackend;

namespace SFL::MilitaryView::Ranking {

// The league whose ranking is shown. The button that opens the ranking sets it.
struct MilitaryRanking {
    int League = 0;
};

// A button that opens the ranking of a league.
class RankingButton : public MilitaryButton {
public:
    void Construct(MilitaryRanking& ranking) { _ranking = &ranking; }

private:
    virtual int league() const { return _league; }
    void OnButtonClicked() override;

    int _league = 0;
    MilitaryRanking* _ranking = nullptr;
    DESCRIBE(RankingButton, (_league), MilitaryButton)
};

// Opens the ranking of the league that the player's panel shows.
class PlayerLeagueInfoRankingButton : public RankingButton {
    int league() const override { return _leagueView->League(); }

    engine::Ref<LeagueView> _leagueView;
    DESCRIBE(PlayerLeagueInfoRankingButton, (_leagueView), RankingButton)
};

// The banner above the ranking.
class MilitaryRankingView : public LeagueBanner {
public:
    void Construct(const MilitaryRanking& ranking, const ConfigService& config);

private:
    void OnEnabled() override;

    engine::Ref<Localize> _leagueName;
    engine::Ref<League::LeagueThreshholdDisplay> _leagueThreshhold;
    const MilitaryRanking* _ranking = nullptr;
    const ConfigService* _configService = nullptr;
    DESCRIBE(MilitaryRankingView, (_leagueName, _leagueThreshhold), LeagueBanner)
};

// Loads the pages of the ranking from the server.
class AsyncMilitaryRankingLoader : public AsyncLoader<RankingEntry> {
public:
    void Construct(const MilitaryRanking& ranking, MatchBackend& matches, const BackendUser& user);
    void LoadItems(int startIndex, int number, engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                   engine::Callback<> loadingFailed) override;

private:
    const MilitaryRanking* _ranking = nullptr;
    MatchBackend* _matches = nullptr;
    const BackendUser* _user = nullptr;
    DESCRIBE(AsyncMilitaryRankingLoader, ())
};

// A row in the colours of the league. Odd and even ranks have different shades.
class MilitaryRankingItem : public RankingItem {
public:
    void Construct(const MilitaryRanking& ranking, const Settings::LeagueDesignSettings& designs);

private:
    using Images = std::vector<engine::Ref<engine::Image>>;
    void paint(const RankingEntry& entry) override;

    Images _darkBackgroundImages, _innerBorderImages, _outerBorderImages;
    const MilitaryRanking* _ranking = nullptr;
    const Settings::LeagueDesignSettings* _leagueDesignSettings = nullptr;
    DESCRIBE(MilitaryRankingItem, (_darkBackgroundImages, _innerBorderImages, _outerBorderImages), RankingItem)
};

}
