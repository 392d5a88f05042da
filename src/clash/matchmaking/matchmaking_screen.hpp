#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/show_hide.hpp"
#include "match_data.hpp"
#include "shell/texts/localize.hpp"

class BackActionService;
class CommonPopups;
class ISoundService;
class MessagingService;
class PlayerAliasViewModel;
class PlayerPicture;
class SoundDatabase;
class ViewService;
namespace SFL::Clashes {
class IClashNavigationHandler;
}

namespace SFL::Clashes::Matchmaking {

struct AliasNeededSignal;

// The screen during the search for an opponent and the loading of the fight. It presents the opponent, and then reveals
// the battlefield.
class MatchmakingScreenHandler : public engine::Component {
public:
    void Construct(IMatchHandler& matches, IClashNavigationHandler& navigation, MessagingService& messages,
                   const ViewService& views, const Communication::GlobalFightParameters& parameters,
                   ISoundService& sounds, const SoundDatabase& clips, BackActionService& backActions);

    void CancelButtonCallback();
    void Hurry();  // ends the pause before the search, or the presentation of the opponent
    void FightSceneLoadedCallback() { Start(CloseScreenAsync()); }

    engine::Event<> OnSearchCanceled;

private:
    void OnStart() override { StartScreen(); }
    void StartScreen();
    void OpponentFoundCallback();
    engine::Routine loadFight();
    void SceneLoadedCallback(const std::string& sceneName);
    engine::Routine CloseScreenAsync();
    engine::Routine pause(double seconds);

    engine::Ref<engine::Animator> _timeAnimator, _searchingAnimator, _backgroundAnimator, _opponentHolderAnimator,
        _opponentAnimator, _opponentFoundBackgroundAnimator;
    engine::Ref<engine::ShowHide> _playerHolder;
    std::vector<engine::Ref<engine::Node>> _opponentFoundParticleSystems;
    engine::Ref<engine::Button> _cancelButton;
    engine::Ref<engine::Node> _vsImage, _riggedFightText, _playerHolderPanel, _riggedFightHolderPanel;
    float _entranceSeconds = 0.7f;
    bool _isFound = false;
    bool _isHurried = false;
    IMatchHandler* _matchHandler = nullptr;
    IClashNavigationHandler* _clashNavigationHandler = nullptr;
    const ViewService* _views = nullptr;
    const Communication::GlobalFightParameters* _globalFightParameters = nullptr;
    ISoundService* _soundService = nullptr;
    const SoundDatabase* _soundDatabase = nullptr;
    DESCRIBE(MatchmakingScreenHandler,
             (_timeAnimator, _searchingAnimator, _backgroundAnimator, _opponentHolderAnimator, _opponentAnimator,
              _opponentFoundBackgroundAnimator, _playerHolder, _opponentFoundParticleSystems, _cancelButton, _vsImage,
              _riggedFightText, _playerHolderPanel, _riggedFightHolderPanel, _entranceSeconds, OnSearchCanceled,
              CancelButtonCallback, Hurry, FightSceneLoadedCallback))
};

// Opens the MatchmakingScreenHandler when a search starts. If the player has no name yet, it opens the account screen
// instead, and starts the search once the player has chosen a name there.
class MatchmakingScreenOpener : public engine::Component {
public:
    void Construct(IMatchHandler& matches, AliasNeededSignal& aliasNeeded, PlayerAliasViewModel& alias,
                   const ViewService& views, CommonPopups& popups);

private:
    void askForName();

    engine::Template<MatchmakingScreenHandler> _screen;
    IMatchHandler* _matches = nullptr;
    PlayerAliasViewModel* _alias = nullptr;
    const ViewService* _views = nullptr;
    CommonPopups* _popups = nullptr;
    engine::Subscription _naming, _leaving;  // while the account screen is open for the fight's sake
    DESCRIBE(MatchmakingScreenOpener, (_screen))
};

// Shows how long it has been enabled, such as "01:05".
class MatchSearchTimer : public engine::Component {
    void OnEnabled() override;
    void OnFrame(float seconds) override;

    engine::Ref<engine::Label> _text;
    float _seconds = 0;
    int _shownSeconds = -1;
    DESCRIBE(MatchSearchTimer, (_text))
};

// Passes the current match, and every later one, to the views that are set in the design data.
class MatchmakingOpponentFoundAdjuster : public engine::Component {
public:
    void Construct(IMatchHandler& matches) { _matchHandler = &matches; }

    MatchDataEvent OnOpponentFound;

private:
    void OnStart() override;
    void notify();

    IMatchHandler* _matchHandler = nullptr;
    DESCRIBE(MatchmakingOpponentFoundAdjuster, (OnOpponentFound))
};

// Shows the portrait, name, level and introduction of a scripted enemy.
class MatchmakingScreenRobotView : public engine::Component {
public:
    void Construct(const IMatchHandler& matches) { _matchHandler = &matches; }

private:
    void OnStart() override;

    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::Label> _nameText;
    engine::Ref<PlayerPicture> _avatarImage;
    engine::Ref<Localize> _levelText, _introductionText;
    const IMatchHandler* _matchHandler = nullptr;
    DESCRIBE(MatchmakingScreenRobotView, (_animator, _nameText, _avatarImage, _levelText, _introductionText))
};

}
