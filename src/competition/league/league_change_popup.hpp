#pragma once
#include "military/league/league_data.hpp"
#include "shell/views/popups.hpp"

class Celebrations;
class ISoundService;
class SoundDatabase;
struct LoadingSceneData;
struct LoadingSceneDataRepository;

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::League {

// Tells the player that they are in a new league. It closes after some seconds.
class LeagueChangedPopupView : public PopupViewModel {
    void OnStart() override { Start(leaveLater()); }
    engine::Routine leaveLater();

    int _timeAlive = 5;  // in seconds
    DESCRIBE(LeagueChangedPopupView, (_timeAlive), PopupViewModel)
};

// Opens a popup when the player has moved to a higher or lower league. It waits while a loading screen, a fight or
// another popup is open.
class LeagueChangedPopupHandler : public engine::Component {
public:
    void Construct(const LeagueData& standing, PopupHandler& popups, const Celebrations& celebrations,
                   LoadingSceneDataRepository& loading, const Communication::GlobalFightObserver& fight);

private:
    void OnFrame(float) override;
    bool isViewClear() const;

    engine::Template<LeagueChangedPopupView> _leagueUpPopup, _leagueDownPopup;
    bool _isDue = false;
    const LeagueData* _standing = nullptr;
    PopupHandler* _popups = nullptr;
    const Celebrations* _celebrations = nullptr;
    const LoadingSceneData* _loading = nullptr;
    const Communication::GlobalFightObserver* _fight = nullptr;
    DESCRIBE(LeagueChangedPopupHandler, (_leagueUpPopup, _leagueDownPopup))
};

}

namespace SFL::Sound {

// Fades out the music when its popup appears. The popup's clip calls the methods that play the sounds, and the one that
// lets the music return.
class LeagueUpSoundControl : public engine::Component {
public:
    void Construct(ISoundService& sounds, const SoundDatabase& clips);

    void LogoMoveCallsback();
    void LeagueAnimationCallback();
    void LeagueUpSparklesCallback();
    void ResumeMusicAfterDelay() { Start(resumeMusic()); }

private:
    engine::Routine resumeMusic();
    void OnStart() override;
    void OnDestroyed() override;

    float _musicDelay = 0;  // in seconds
    bool _hasFadedMusic = false;
    ISoundService* _sounds = nullptr;
    const SoundDatabase* _clips = nullptr;
    DESCRIBE(LeagueUpSoundControl,
             (_musicDelay, LogoMoveCallsback, LeagueAnimationCallback, LeagueUpSparklesCallback, ResumeMusicAfterDelay))
};

}
