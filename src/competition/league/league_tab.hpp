#pragma once
// The military screen's tab with the four leagues.
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/scroll_view.hpp"
#include "standing_displays.hpp"

class ISoundService;
class SoundDatabase;

namespace SFL::League {

class RankChangeTracker;

// Places the player's panel in the row of their league, and makes that row higher than the others.
class MilitaryLeagueView : public engine::Component {
public:
    void Construct(const LeagueData& standing) { _standing = &standing; }

private:
    void OnStart() override;
    void placePanel();

    std::vector<engine::Ref<engine::Node>> _playerInfoSpawnPositions;  // index is the league
    std::vector<engine::Ref<engine::Rect>> _backgroundTransforms;
    engine::Template<MilitaryView::LeagueView> _leagueViewPrefab;
    engine::Ref<MilitaryView::LeagueView> _currentLeagueView;
    const LeagueData* _standing = nullptr;
    DESCRIBE(MilitaryLeagueView, (_playerInfoSpawnPositions, _backgroundTransforms, _leagueViewPrefab))
};

// Scrolls a list to a fixed position whenever this component is enabled.
class MilitaryLeagueViewScrollReseter : public engine::Component {
    void OnEnabled() override;

    engine::Ref<engine::ScrollView> _scrollRect;
    bool _onEnable = true, _vertical = true, _horizontal = true;
    float _resetPositionVertical = 1, _resetPositionHorizontal = 1;
    DESCRIBE(MilitaryLeagueViewScrollReseter,
             (_scrollRect, _onEnable, _vertical, _horizontal, _resetPositionVertical, _resetPositionHorizontal))
};

}

namespace SFL::MilitaryView {

// Shows for a moment how many places the player has gained or lost.
class LeagueRankChangedAnimationControll : public engine::Component {
public:
    void Construct(League::RankChangeTracker& changes, ISoundService& sounds, const SoundDatabase& clips);

private:
    void OnFrame(float) override;

    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::Label> _rankDeltaText;
    engine::Event<> OnRankUp;  // starts the particles
    League::RankChangeTracker* _changes = nullptr;
    ISoundService* _sounds = nullptr;
    const SoundDatabase* _clips = nullptr;
    DESCRIBE(LeagueRankChangedAnimationControll, (_animator, _rankDeltaText, OnRankUp))
};

}
