/*
 * Keeps the player's panel in the row of their league, resets scroll positions, and plays the
 * animation for gained or lost places. The panel follows CurrentPlayerLeague through a callback,
 * while the animation asks the RankChangeTracker on each frame.
 */
#include "league_tab.hpp"

#include "rank_changes.hpp"
#include "shell/sound_service.hpp"

namespace SFL::League {

static constexpr float ownRowOverhang = 20;

void MilitaryLeagueView::OnStart() {
    Keep(_standing->CurrentPlayerLeague.Watch({this, &MilitaryLeagueView::placePanel}));
}

void MilitaryLeagueView::placePanel() {
    // The old panel goes first, so there is at most one, and none if the new league has no row.
    if (_currentLeagueView) _currentLeagueView->Owner().Destroy();
    const int league = _standing->CurrentPlayerLeague;
    for (int row = 0; row < std::ssize(_backgroundTransforms); ++row) {
        engine::Rect& background = *_backgroundTransforms[row];
        // Each row is set again, so the row of the former league returns to 0 when the new one
        // gets -20.
        background.SetOffsets({0, row == league ? -ownRowOverhang : 0}, background.OffsetMax());
    }
    if (league < 0 || league >= std::ssize(_playerInfoSpawnPositions)) {
        engine::LogError(Format("League {0} has no row", league));
        return;
    }
    _currentLeagueView = &_leagueViewPrefab.Create(*_playerInfoSpawnPositions[league]);
}

void MilitaryLeagueViewScrollReseter::OnEnabled() {
    if (!_onEnable) return;
    if (_vertical) _scrollRect->SetVerticalPosition(_resetPositionVertical);
    if (_horizontal) _scrollRect->SetHorizontalPosition(_resetPositionHorizontal);
}

}

namespace SFL::MilitaryView {

void LeagueRankChangedAnimationControll::Construct(League::RankChangeTracker& changes, ISoundService& sounds,
                                                   const SoundDatabase& clips) {
    _changes = &changes;
    _sounds = &sounds;
    _clips = &clips;
}

void LeagueRankChangedAnimationControll::OnFrame(float) {
    // Taking the sum also clears it, so a change is animated once. Three places gained and three
    // lost before this call cancel out, and nothing is shown.
    const int gained = _changes->TakePlacesGained();
    if (gained == 0) return;
    const bool isUp = gained > 0;
    // The format supplies the sign, so -4 becomes "-4" by way of 4.
    _rankDeltaText->SetText(Format(isUp ? "+{0}" : "-{0}", std::abs(gained)));
    _animator->Trigger(isUp ? "RankUp" : "RankDown");
    _sounds->PlayInstancedSound(isUp ? _clips->RankUp : _clips->RankDown);
    if (isUp) OnRankUp();
}

}
