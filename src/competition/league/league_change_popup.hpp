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

// Announces a new league, and leaves by itself.
class LeagueChangedPopupView : public PopupViewModel {
    void OnStart() override { Start(leaveLater()); }
    engine::Routine leaveLater();

    int _timeAlive = 5;  // seconds
    DESCRIBE(LeagueChangedPopupView, (_timeAlive), PopupViewModel)
};

// Opens the popup of a rise or a fall, as soon as no loading screen, fight or other popup would hide it.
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

// Lets the music step back while its popup lives, and plays the sounds that the popup's clip calls for.
class LeagueUpSoundControl : public engine::Component {
public:
    void Construct(ISoundService& sounds, const SoundDatabase& clips);

    void LogoMoveCallsback();
    void LeagueAnimationCallback();
    void LeagueUpSparklesCallback();
    void ResumeMusicAfterDelay(float seconds) { Start(resumeMusic(seconds)); }

private:
    engine::Routine resumeMusic(float seconds);
    void OnStart() override;
    void OnDestroyed() override;

    bool _hasFadedMusic = false;
    ISoundService* _sounds = nullptr;
    const SoundDatabase* _clips = nullptr;
    DESCRIBE(LeagueUpSoundControl, (LogoMoveCallsback, LeagueAnimationCallback, LeagueUpSparklesCallback))
};

}
