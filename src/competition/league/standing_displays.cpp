/*
 * Draws the player's standing from LeagueData and redraws it when a value changes. The base class
 * subscribes, a virtual getter such as League() or Rank() picks the current or the old value, and
 * draw shows it. The "Last" variants override just that getter and are triggered by the current
 * values too, so the old value must be in place before the current one reports its change.
 */
#include "standing_displays.hpp"

#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "military/league/league_design_settings.hpp"
#include "military/league/league_service.hpp"
#include "profile/alias.hpp"

namespace SFL::League {

TextId LeagueName(const ConfigService& config, int league) {
    // Checked before the lookup, so that an unknown league ends in a log entry and a TextId of
    // "=".
    if (Section<LeagueLocalizeConfig>(config)._leagueNames.contains(league))
        return {config.GetLeagueNameLocalizeString(league)};
    engine::LogError(Format("League {0} has no name", league));
    return {"="};
}

void StandingDisplay::OnStart() {
    const engine::Callback<> redraw{this, &StandingDisplay::draw};
    // Each value has its own subscription, so a fight that changes both rank and score can call
    // draw twice. An override of draw must bear being repeated.
    Keep(_standing->IsRanked.Subscribe(redraw));
    Keep(_standing->CurrentPlayerLeague.Subscribe(redraw));
    Keep(_standing->CurrentPlayerRank.Subscribe(redraw));
    Keep(_standing->CurrentPlayerScore.Watch(redraw));
}

// The rank is passed even when the player is not ranked, but the text "=" has no {0} to show it.
void PlayerRankDisplay::draw() { _playerRankText->Show(*standing().IsRanked ? _format : TextId{"="}, Rank()); }

void PlayerScoreDisplay::draw() {
    engine::LogInfo(Format("Player score: {0}", Score()));
    _playerScoreText->SetText(*standing().IsRanked ? std::to_string(Score()) : "");
}

void LeagueThreshholdDisplay::SetLeague(int league) {
    // Remembered because OnStart calls SetLeague(_league): a league set before the start would
    // otherwise be replaced by the default.
    _league = league;
    const int threshold = _leagueService->GetLeagueThreshold(league);
    // A negative threshold hides the element, while 0 is still shown, as "0+".
    _threshholdElement->SetActive(threshold >= 0);
    _text->SetText(Format("{0}+", threshold));
}

void PlayerLeagueThreshholdDisplay::draw() {
    _threshhold->SetLeague(League());
    if (const engine::TextStyle* style = _leagueDesignSettings->GetLeagueDefaultTextMaterial(League()))
        _threshhold->Text().Style = *style;
}

void PlayerLeaguePanelDisplay::Construct(PlayerAliasViewModel& alias) {
    _alias = &alias;
    // The alias is not part of LeagueData, so the subscriptions of the base class would miss a
    // change of it.
    Keep(alias.OnAliasTypeChanged.Subscribe({this, &PlayerLeaguePanelDisplay::draw}));
}

void PlayerLeaguePanelDisplay::draw() {
    const bool isRanked = standing().IsRanked;
    engine::LogInfo(Format("PlayerLeaguePanelDisplay | _leagueData.IsRanked {0}", isRanked ? "True" : "False"));
    const bool isShown = isRanked && _alias->HasAlias();
    _canvasGroup->Alpha = isShown ? 1 : 0;
    // With an alpha of 0 alone, the invisible panel could still catch clicks.
    _canvasGroup->CatchesPointer = isShown;
    _hint->Owner().SetActive(!isShown);
    // The name comes first: a player with neither name nor rank reads "league.needsName", and
    // "league.notRanked" appears once the name exists.
    _hint->Show({_alias->HasAlias() ? "league.notRanked" : "league.needsName"});
}

}

namespace SFL::MilitaryView {

void LeagueBanner::Paint(int league) {
    const Settings::LeagueDesignSettings& designs = *_leagueDesignSettings;
    if (_leagueDrapeImage) (*_leagueDrapeImage)->Sprite = designs.GetLeagueDrapeSprite(league);
    if (_leagueBandImage) (*_leagueBandImage)->Sprite = designs.GetLeagueBandSprite(league);
    for (const auto& icon : _leagueIconImages) icon->Sprite = designs.GetLeagueIconSprite(league);
    if (!_leagueText) return;
    if (const engine::TextStyle* style = designs.GetLeagueHeaderTextMaterial(league)) (*_leagueText)->Style = *style;
}

void LeagueBannerView::OnStart() { Keep(_standing->CurrentPlayerLeague.Watch({this, &LeagueBannerView::draw})); }

void LeagueView::OnStart() { Keep(_standing->CurrentPlayerLeague.Watch({this, &LeagueView::draw})); }

}
