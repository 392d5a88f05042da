#pragma once
// Views of the player's league, rank and score. Those with "Last" in their name show the value before the latest
// change.
#include "engine/ui/canvas.hpp"
#include "military/league/league_card_view.hpp"
#include "military/league/league_data.hpp"
#include "shell/texts/localize.hpp"

class ConfigService;
class PlayerAliasViewModel;

namespace SFL::League {

class LeagueService;

TextId LeagueName(const ConfigService& config, int league);  // empty for a league that does not exist

// Base of these views. They are updated whenever the league data changes.
class StandingDisplay : public engine::Component {
public:
    void Construct(const LeagueData& standing) { _standing = &standing; }

protected:
    void OnStart() override;
    virtual void draw() = 0;
    const LeagueData& standing() const { return *_standing; }

private:
    const LeagueData* _standing = nullptr;
    DESCRIBE(StandingDisplay, ())
};

// Shows the name of the player's league.
class PlayerLeagueDisplay : public StandingDisplay {
public:
    void Construct(const ConfigService& config) { _configService = &config; }

private:
    virtual int League() const { return standing().CurrentPlayerLeague; }
    void draw() override { _playerLeagueText->Show(LeagueName(*_configService, League())); }

    engine::Ref<Localize> _playerLeagueText;
    const ConfigService* _configService = nullptr;
    DESCRIBE(PlayerLeagueDisplay, (_playerLeagueText), StandingDisplay)
};
class LastLeagueDisplay : public PlayerLeagueDisplay {
    int League() const override { return standing().OldPlayerLeague; }
    DESCRIBE(LastLeagueDisplay, (), PlayerLeagueDisplay)
};

// Shows the player's rank as {0} of a text. It is empty while the player is not ranked.
class PlayerRankDisplay : public StandingDisplay {
    virtual int Rank() const { return standing().CurrentPlayerRank; }
    void draw() override;

    engine::Ref<Localize> _playerRankText;
    TextId _format{"={0}"};
    DESCRIBE(PlayerRankDisplay, (_playerRankText, _format), StandingDisplay)
};
class LastRankDisplay : public PlayerRankDisplay {
    int Rank() const override { return standing().OldPlayerRank; }
    DESCRIBE(LastRankDisplay, (), PlayerRankDisplay)
};

// Shows the player's league score. It is empty while the player is not ranked.
class PlayerScoreDisplay : public StandingDisplay {
    virtual int Score() const { return standing().CurrentPlayerScore; }
    void draw() override;

    engine::Ref<engine::Label> _playerScoreText;
    DESCRIBE(PlayerScoreDisplay, (_playerScoreText), StandingDisplay)
};
class LastScoreDisplay : public PlayerScoreDisplay {
    int Score() const override { return standing().OldPlayerScore; }
    DESCRIBE(LastScoreDisplay, (), PlayerScoreDisplay)
};

// Shows the lowest score of a league. It is empty for the lowest league.
class LeagueThreshholdDisplay : public engine::Component {
public:
    void Construct(const LeagueService& leagues) { _leagueService = &leagues; }
    void SetLeague(int league);
    engine::Label& Text() const { return *_text; }

private:
    void OnStart() override { SetLeague(_league); }

    int _league = 0;
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::Node> _threshholdElement;
    const LeagueService* _leagueService = nullptr;
    DESCRIBE(LeagueThreshholdDisplay, (_league, _text, _threshholdElement))
};

// Sets the LeagueThreshholdDisplay of its node to the player's league, and uses the font of that league.
class PlayerLeagueThreshholdDisplay : public StandingDisplay {
public:
    void Construct(const Settings::LeagueDesignSettings& designs) { _leagueDesignSettings = &designs; }

private:
    virtual int League() const { return standing().CurrentPlayerLeague; }
    void draw() override;

    engine::Ref<LeagueThreshholdDisplay> _threshhold;
    const Settings::LeagueDesignSettings* _leagueDesignSettings = nullptr;
    DESCRIBE(PlayerLeagueThreshholdDisplay, (_threshhold), StandingDisplay)
};
class LastLeagueThreshholdDisplay : public PlayerLeagueThreshholdDisplay {
    int League() const override { return standing().OldPlayerLeague; }
    DESCRIBE(LastLeagueThreshholdDisplay, (), PlayerLeagueThreshholdDisplay)
};

// Shows a panel if the player is ranked and has a public name. Otherwise a text tells the player what is missing.
class PlayerLeaguePanelDisplay : public StandingDisplay {
public:
    void Construct(PlayerAliasViewModel& alias);

private:
    void draw() override;

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<Localize> _hint;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(PlayerLeaguePanelDisplay, (_canvasGroup, _hint), StandingDisplay)
};

}

namespace SFL::MilitaryView {

// Shows the band, drape, emblems and title of a league. Each of these parts is optional.
class LeagueBanner : public engine::Component {
public:
    void Construct(const Settings::LeagueDesignSettings& designs) { _leagueDesignSettings = &designs; }
    void Paint(int league);

private:
    std::optional<engine::Ref<engine::Image>> _leagueBandImage, _leagueDrapeImage;
    std::optional<engine::Ref<engine::Label>> _leagueText;
    std::vector<engine::Ref<engine::Image>> _leagueIconImages;
    const Settings::LeagueDesignSettings* _leagueDesignSettings = nullptr;
    DESCRIBE(LeagueBanner, (_leagueBandImage, _leagueDrapeImage, _leagueText, _leagueIconImages))
};

// Shows the banner of the player's league.
class LeagueBannerView : public LeagueBanner {
public:
    void Construct(const SFL::League::LeagueData& standing) { _standing = &standing; }

protected:
    const SFL::League::LeagueData* _standing = nullptr;

private:
    virtual int League() const { return _standing->CurrentPlayerLeague; }
    void OnStart() override;
    void draw() { Paint(League()); }

    DESCRIBE(LeagueBannerView, (), LeagueBanner)
};
class LastLeagueBannerView : public LeagueBannerView {
    int League() const override { return _standing->OldPlayerLeague; }
    DESCRIBE(LastLeagueBannerView, (), LeagueBannerView)
};

// A card in the colours of the player's league.
class LeagueView : public SFL::League::LeagueCardView {
public:
    void Construct(const SFL::League::LeagueData& standing) { _standing = &standing; }
    virtual int League() const { return _standing->CurrentPlayerLeague; }

protected:
    const SFL::League::LeagueData* _standing = nullptr;

private:
    void OnStart() override;
    void draw() { paint(League()); }

    DESCRIBE(LeagueView, (), SFL::League::LeagueCardView)
};
class LastLeagueView : public LeagueView {
    int League() const override { return _standing->OldPlayerLeague; }
    DESCRIBE(LastLeagueView, (), LeagueView)
};

}
