/*
 * Runs the screen from the start of a search until the battlefield is revealed.
 * MatchmakingScreenOpener creates it when a search starts, and the screen then follows two outside
 * events: a new match leads to OpponentFoundCallback and the loading of the fight, and the loaded
 * fight scene leads to CloseScreenAsync, which presents the opponent and destroys the screen. The
 * flag _isFound divides its life in two: before it is set the player can cancel, afterwards only
 * hurry. The smaller components show the search time and the opponent, and read the match from the
 * same IMatchHandler.
 */
#include "matchmaking_screen.hpp"

#include "clash/scene/navigation.hpp"
#include "engine/core/characters.hpp"
#include "foundation/messaging_service.hpp"
#include "match_handler.hpp"
#include "profile/alias.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "toolkit/pictures/player_picture.hpp"

namespace SFL::Clashes::Matchmaking {

// Serves as a lasting switch for some animators and as a trigger for others, so the name must suit
// both uses.
static constexpr auto animatorShowing = "IsShowing";

// Must run before OnStart, since StartScreen already reads the fight parameters.
void MatchmakingScreenHandler::Construct(IMatchHandler& matches, IClashNavigationHandler& navigation,
                                         MessagingService& messages, const ViewService& views,
                                         const Communication::GlobalFightParameters& parameters, ISoundService& sounds,
                                         const SoundDatabase& clips, BackActionService& backActions) {
    _matchHandler = &matches;
    _clashNavigationHandler = &navigation;
    _views = &views;
    _globalFightParameters = &parameters;
    _soundService = &sounds;
    _soundDatabase = &clips;
    // The back key must reach this screen first, although the fight's scene opens later, behind it.
    Keep(backActions.HoldInFront({this, &MatchmakingScreenHandler::CancelButtonCallback}));
    Keep(matches.OnMatchChanged.Subscribe({this, &MatchmakingScreenHandler::OpponentFoundCallback}));
    Keep(messages.Subscribe(GeneralEvents::SceneLoaded, {this, &MatchmakingScreenHandler::SceneLoadedCallback}));
    Keep(messages.Subscribe(GeneralEvents::ClashUnloaded, {&Owner(), &engine::Node::Destroy}));
}

// A scripted fight swaps the player's panel and the versus image for its own panel and text, and
// leaves the time animator alone because nobody is being searched for.
void MatchmakingScreenHandler::StartScreen() {
    const bool isRigged = _globalFightParameters->RiggedFightType != RiggedFightType::Unset;
    if (!isRigged) _timeAnimator->Set(animatorShowing, true);
    _vsImage->SetActive(!isRigged);
    _playerHolderPanel->SetActive(!isRigged);
    _riggedFightText->SetActive(isRigged);
    _riggedFightHolderPanel->SetActive(isRigged);
    _searchingAnimator->Set(animatorShowing, true);
}

// Serves both the button and the back key. The check is needed for the back key, which still
// arrives after the button has been hidden. Listeners hear of the cancellation while the screen
// still exists.
void MatchmakingScreenHandler::CancelButtonCallback() {
    if (_isFound) return;
    OnSearchCanceled();
    _matchHandler->CancelMatch();
    Owner().Destroy();
}

// Before a match is found, the wish goes to the search. Afterwards the flag stays set, so it ends
// the current pause and every later one.
void MatchmakingScreenHandler::Hurry() {
    if (_isFound) _isHurried = true;
    else _matchHandler->HurrySearch();
}

// Looks at the clock once a frame, so that Hurry can end the wait early. Called at second 10 with
// 1.2, it ends in the first frame at or after 11.2. Once the screen is hurried, it returns without
// waiting at all.
engine::Routine MatchmakingScreenHandler::pause(double seconds) {
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double end = clock.Now + seconds;
    while (clock.Now < end && !_isHurried) co_await engine::NextFrame();
}

void MatchmakingScreenHandler::OpponentFoundCallback() {
    // Set first, so that from here on a cancellation is ignored and Hurry shortens the
    // presentation.
    _isFound = true;
    _timeAnimator->Set(animatorShowing, false);
    _searchingAnimator->Set("IsFound", true);
    _cancelButton->Owner().SetActive(false);
    _soundService->ChangeMusic(_soundDatabase->FightMusic);
    _soundService->StopMusic();
    _soundService->PlayInstancedSound(_soundDatabase->MatchFound);
    Start(loadFight());
}

// A scripted match is available at once. The loading of the fight waits until this screen covers everything.
engine::Routine MatchmakingScreenHandler::loadFight() {
    if (!_matchHandler->CurrentMatchData()->MatchmakingFight) co_await engine::Seconds(_entranceSeconds);
    _clashNavigationHandler->NavigateToDeckCreation();
}

// The message comes for other scenes too, so only the name of the fight scene may start the
// closing.
void MatchmakingScreenHandler::SceneLoadedCallback(const std::string& sceneName) {
    if (sceneName == engine::NameOf(GeneralSceneName::Fight)) FightSceneLoadedCallback();
}

// Without hurry the steps take 1.2, 0.1, 3 and 0.5 seconds, 4.8 in all. If Hurry came before, only
// the last 0.5 remain.
engine::Routine MatchmakingScreenHandler::CloseScreenAsync() {
    // GetStack is called only for a registered stack, as there may be none at this point.
    if (_views->IsStackRegistered(ViewStackType::ScreenStack)) _views->GetStack(ViewStackType::ScreenStack).Clear();
    engine::Routine covering = pause(1.2);
    co_await covering;

    _searchingAnimator->Set(animatorShowing, false);
    _opponentFoundBackgroundAnimator->Set(animatorShowing, true);
    // An opponent from the server enters by animation, while for a scripted enemy the player's own
    // panel is hidden.
    if (_matchHandler->CurrentMatchData()->MatchmakingFight) _opponentAnimator->Trigger(animatorShowing);
    else _playerHolder->Hide();
    engine::Routine turning = pause(0.1);
    co_await turning;

    for (const engine::Ref<engine::Node>& particles : _opponentFoundParticleSystems) particles->SetActive(true);
    engine::Routine presenting = pause(3);
    co_await presenting;

    _opponentFoundBackgroundAnimator->Set(animatorShowing, false);
    _backgroundAnimator->Set(animatorShowing, false);
    _opponentHolderAnimator->Trigger("MoveUp");
    // Waits with Seconds instead of pause, so even a hurried screen gets the time to move its
    // parts away before it is destroyed.
    co_await engine::Seconds(0.5);

    _soundService->ChangeMusic(_soundDatabase->FightMusic);
    Owner().Destroy();
}

void MatchmakingScreenOpener::Construct(IMatchHandler& matches, AliasNeededSignal& aliasNeeded,
                                        PlayerAliasViewModel& alias, const ViewService& views, CommonPopups& popups) {
    _matches = &matches;
    _alias = &alias;
    _views = &views;
    _popups = &popups;
    Keep(matches.OnSearchStarted.Subscribe([this] { _screen.Create(Owner()); }));
    Keep(aliasNeeded.Subscribe({this, &MatchmakingScreenOpener::askForName}));
}

// Waits for whichever comes first: a first name, which starts an ordinary search, or a change of
// screen, which ends the waiting. A name chosen on a later visit therefore starts no fight.
void MatchmakingScreenOpener::askForName() {
    ViewStack& screens = _views->GetStack(ViewStackType::ScreenStack);
    screens.This(ViewType::AccountScreen);
    _popups->ShowAdvice(Advice::ChooseAliasPopupFight);
    _naming = _alias->OnFirstChosen.Subscribe([this] { _matches->SearchForMatch(RiggedFightType::Unset); });
    // Subscribed after the account screen has been requested, so that a change raised by that
    // request does not end the waiting.
    _leaving = screens.OnChange.Subscribe([this](ViewType) { _naming.End(); });
}

void MatchSearchTimer::OnEnabled() {
    _seconds = 0;
    // No time gives -1, so the call below writes "00:00" at once, even when the timer is enabled
    // again.
    _shownSeconds = -1;
    OnFrame(0);
}

// Adds up the frames but writes the text only when the whole second changes. At 65.4 seconds it
// shows "01:05"; minutes run on past an hour, so 3700 seconds give "61:40".
void MatchSearchTimer::OnFrame(float seconds) {
    _seconds += seconds;
    if (int(_seconds) == _shownSeconds) return;
    _shownSeconds = int(_seconds);
    _text->SetText(engine::TwoDigits(_shownSeconds / 60) + ':' + engine::TwoDigits(_shownSeconds % 60));
}

void MatchmakingOpponentFoundAdjuster::OnStart() {
    // Catches a match that was set before this component started, for which no further event would
    // come.
    notify();
    Keep(_matchHandler->OnMatchChanged.Subscribe({this, &MatchmakingOpponentFoundAdjuster::notify}));
}

void MatchmakingOpponentFoundAdjuster::notify() {
    if (const MatchData* match = _matchHandler->CurrentMatchData()) OnOpponentFound(*match);
}

// Reads the match once and does not follow later changes, so the match must be set before this
// view starts. Without one, the view stays as designed.
void MatchmakingScreenRobotView::OnStart() {
    const MatchData* match = _matchHandler->CurrentMatchData();
    if (!match) return;
    _avatarImage->ShowSource(match->OpponentProfileData.PlayerImage);
    _nameText->SetText(match->OpponentProfileData.PlayerName);
    _levelText->SetParameters(match->OpponentProfileData.KingdomLevelData);
    _introductionText->Show(match->OpponentIntroduction);
    _animator->Trigger(animatorShowing);
}

}
