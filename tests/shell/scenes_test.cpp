/*
 * Checks how scenes replace each other or pile up, what is told on the way, and when the game
 * saves silently. The fixture turns the messages about scenes into a journal: "Map..." for a
 * change that starts, "+Map" for a loaded scene and "-Map" for an unloaded one. A test asks for
 * changes, lets the game settle and compares the whole sequence, so that the order is checked
 * along with the result. The silent saves are counted by the requests that reach the server.
 */
#include <gmock/gmock.h>

#include "backend/save/setup.hpp"
#include "backend/test_backend.hpp"
#include "engine/core/scenes.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/saving/silent_save_handler.hpp"
#include "shell/scenes/scene_conditions.hpp"
#include "shell/scenes/scene_loader_button.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "shell/setup.hpp"
#include "shell/start/entry.hpp"
#include "shell/tutorials/tutorial_data.hpp"
#include "shell/views/back_actions.hpp"

using testing::HasSubstr;

namespace {

class SceneLoading : public testing::Test {
protected:
    SceneLoading() {
        shell::Register(_game.Design);
        _game.AddDesign(R"([
            { "name": "TownView" }, { "name": "Houses", "within": "TownView" }, { "name": "Map" }, { "name": "Lasting" },
            { "name": "First" }, { "name": "Second" }, { "name": "Restart" }, { "name": "RegionView" },
            { "name": "InTown", "SceneLoadedCondition": { "_generalSceneName": "TownView" } },
            { "name": "OnTheWay", "GeneralSceneLoadingCondition": { "_targetGeneralScene": "TownView" } },
            { "name": "Arriving", "GeneralSceneLoadedCondition": { "_targetGeneralScene": "TownView" } },
            { "name": "Playing", "GameStartedCondition": {} } ])",
                        "scenes.json");
        // A change may bring several scenes, but only the first is written down, so one change
        // gives one entry with dots.
        _messages.AddListener(GeneralEvents::SceneLoadingStarted,
                              [this](const SceneLoadingOperations& all) { _journal.Write(all[0].SceneName + "..."); });
        _messages.AddListener(GeneralEvents::SceneLoaded,
                              [this](const std::string& name) { _journal.Write('+' + name); });
        _messages.AddListener(GeneralEvents::SceneUnloaded,
                              [this](const std::string& name) { _journal.Write('-' + name); });
    }
    // Settles twice before the journal is read and emptied, so each result holds what has happened
    // since the last one.
    std::string settle() {
        _game.Settle();
        _game.Settle();
        return _journal.Read();
    }
    std::string goBack() {
        _game.Get<BackActionService>().PerformBackAction();
        return settle();
    }

    // The journal comes first because the listeners write to it, and the references below come
    // after the game they point into.
    Journal _journal;
    TestBackend _game{[](engine::Container& context) {
        context.Single<BlockableService>();
        context.Single<BackActionService>();
        context.Single<LoadedScenesDataRepository>();
        context.Single<LoadingSceneDataRepository>();
        context.Single<SceneLoadingService>();
    }};
    MessagingService& _messages = _game.Get<MessagingService>();
    SceneLoadingService& _scenes = _game.Get<SceneLoadingService>();
    LoadingSceneData& _loading = _game.Get<LoadingSceneDataRepository>().Data();
};

TEST_F(SceneLoading, AChangeWaitsForTheOneBeforeItAndLeavesBaseScenes) {
    // The flag on Lasting marks it as a base scene, which later changes leave loaded.
    _scenes.ChangeScenes({{"TownView"}, {"Houses"}, {"Lasting", true}});
    // Asked for while the first change is still running. It must wait and not mix its scenes with
    // the others, so its dots come after "+Lasting".
    _scenes.ChangeScenes({{"Map"}});
    // The flag is up right after the call, before a scene has been loaded.
    EXPECT_TRUE(_loading.ChangingScene);
    EXPECT_EQ(settle(), "TownView... +TownView +Houses +Lasting Map... -TownView -Houses +Map");
    EXPECT_FALSE(_loading.IsLoading());
    EXPECT_TRUE(_game.Get<engine::Scenes>().IsLoaded("Lasting"));
}

TEST_F(SceneLoading, TheBackKeyTakesOverlaysAwayUnlessAChangeHasDoneSo) {
    _scenes.LoadScenes({{"First"}});
    _scenes.LoadScenes({{"Second"}});
    EXPECT_TRUE(_loading.AdditionalSceneLoading && !_loading.ChangingScene);
    EXPECT_EQ(settle(), "First... +First Second... +Second");
    // One press takes away the topmost overlay and leaves First.
    EXPECT_EQ(goBack(), "-Second");
    _scenes.ChangeScenes({{"Map"}});
    EXPECT_EQ(settle(), "Map... -First +Map");
    // The change to Map has already unloaded First, so its way back must be gone too. Otherwise
    // this press would try to unload it again.
    EXPECT_EQ(goBack(), "");
}

// The way back from a fight tells of the town again.
TEST(LoadedScenes, TellOfTheTownAlsoIfAnObserverFails) {
    const LogCapture log;
    LoadedScenesData scenes;
    int heard = 0;
    const auto failing = scenes.CurrentTown.Subscribe([] { throw std::runtime_error("no"); });
    // Subscribed after the failing one, so it is heard only if the exception is caught for each
    // observer on its own. The town's value does not change here, yet its observers are told.
    const auto later = scenes.CurrentTown.Subscribe([&] { ++heard; });
    scenes.InvokeTownLoaded();
    EXPECT_EQ(heard, 1);
}

TEST_F(SceneLoading, ConditionsFollowTheirScene) {
    ConditionsData conditions(_game.Design, _game.World.Root().Context());
    // Keeps the conditions awake, and is declared after them so that the subscriptions end first.
    std::vector<engine::Subscription> watching;
    for (const std::string name : {"InTown", "OnTheWay", "Arriving", "Playing"}) {
        Condition& condition = conditions.At<Condition>(name);
        // The name is copied because the loop's variable is gone by the time the callback runs.
        watching.push_back(condition.OnConditionFulfilledChange(
            [&, name] { _journal.Write((condition.ConditionFulfilled() ? "" : "not ") + name); }));
    }
    _scenes.ChangeScenes({{"TownView"}});
    _scenes.ChangeScenes({{"Map"}});
    // OnTheWay begins with the change, Arriving holds just before the scene is reported as loaded,
    // and both end after InTown has begun. The change to Map wakes neither, as they wait for
    // TownView.
    EXPECT_EQ(settle(),
              "TownView... OnTheWay Arriving +TownView InTown not OnTheWay not Arriving Map... -TownView not InTown "
              "+Map");
    _messages.Broadcast(GeneralEvents::GameStarted);
    // No settling is needed, as the broadcast reaches the condition at once.
    EXPECT_EQ(_journal.Read(), "Playing");
}

TEST_F(SceneLoading, AButtonLoadsItsScenesOnTopOfTheOthersOrInTheirPlace) {
    // OnTop does not say how it loads, so adding to the loaded scenes is the default. The names
    // may be a list or a single text.
    _game.AddDesign(R"([
        { "name": "OnTop", "GeneralSceneLoaderButton": { "_sceneNames": ["TownView", "RegionView"] } },
        { "name": "InPlace", "GeneralSceneLoaderButton": { "_sceneNames": "RegionView", "_loadAdditionaly": false } } ])",
                    "buttons.json");
    const auto tap = [&](const std::string& name) {
        _game.World.Make(name, _game.World.Root()).Get<GeneralSceneLoaderButton>()->Load();
        return settle();
    };
    _scenes.ChangeScenes({{"Map"}});
    settle();
    EXPECT_EQ(tap("OnTop"), "TownView... +TownView +RegionView");
    // Scenes that were loaded together also leave together with one press.
    EXPECT_EQ(goBack(), "-TownView -RegionView");
    EXPECT_EQ(tap("InPlace"), "RegionView... -Map +RegionView");
}

TEST_F(SceneLoading, NeitherAMissingSceneNorAFailingListenerKeepsTheLoadingScreenUp) {
    const LogCapture log;
    // Added after the fixture's listener, so the journal still gets its entry before this one
    // throws.
    _messages.AddListener(GeneralEvents::SceneLoaded, [](const std::string&) { throw std::runtime_error("clumsy"); });
    _scenes.ChangeScenes({{"Nowhere"}, {"TownView"}, {"Houses"}});
    // The missing scene is passed over and the rest of the change goes on. Both failures are found
    // in the log.
    EXPECT_EQ(settle(), "Nowhere... +TownView +Houses");
    EXPECT_FALSE(_loading.IsLoading());
    EXPECT_THAT(log.Text(), testing::AllOf(HasSubstr("Nowhere"), HasSubstr("clumsy")));
}

TEST_F(SceneLoading, NoSceneDropsIntoARestartedGame) {
    const LogCapture log;
    _scenes.ChangeScenes({{"TownView"}, {"Houses"}});
    // Gets the change under way without finishing it, so the restart comes in the middle of the
    // loading.
    _game.Pass(0);
    RestartService(_game.Get<engine::Scenes>(), _messages).RestartApp();
    _scenes.ChangeScenes({{"Map"}});
    // Neither the rest of the old change nor the new one to Map may appear once the game restarts,
    // and dropping them is no error worth a line in the log.
    EXPECT_EQ(settle(), "TownView...");
    EXPECT_TRUE(_game.Get<engine::Scenes>().IsLoaded("Restart"));
    EXPECT_EQ(log.Text(), "");
}

TEST(SilentSaves, ComeByTimeAndAfterRewardsButNeverCloseTogetherOrInAFight) {
    TestBackend game(backend::save::Bind);
    TestConfig config;
    config.Numbers.silentSaveConfig = {5, 120, {"Mill"}};
    engine::Container base(&game.World.Root().Context());
    base.Instance<ConfigService>(config);
    MessagingService messages;
    base.Instance(messages);
    base.Single<SilentSaveHandler>();
    base.Open();
    SilentSaveHandler& handler = base.Get<SilentSaveHandler>();
    // Counts the requests of this span only, because the list of sent ones is emptied each time.
    const auto savesWithin = [&](double seconds) {
        game.Pass(seconds);
        game.Settle();
        return std::exchange(game.Server.Sent, {}).size();
    };

    // The first save by time comes within the 115th second.
    EXPECT_EQ(savesWithin(114), 0u);
    EXPECT_EQ(savesWithin(1), 1u);
    EXPECT_EQ(savesWithin(3), 0u);
    // This reward comes three seconds after the save and is neither saved nor made up for later,
    // as the next counts of zero show.
    handler.OnRewardClaimed();
    EXPECT_EQ(savesWithin(2), 0u) << "too soon after the last one";
    const auto solve = [&](const char* id) {
        TutorialData step;
        step.TemplateID = id;
        messages.Broadcast(TutorialEvents::TutorialStepFinished, step);
    };
    solve("Another");
    // Only steps listed in the configuration lead to a save, and Another is not among them.
    EXPECT_EQ(savesWithin(1), 0u);
    solve("Mill");
    // The step comes six seconds after the last save, which is far enough. Its save follows with a
    // short delay, between 0.4 and 0.6 seconds.
    EXPECT_EQ(savesWithin(0.4), 0u);
    EXPECT_EQ(savesWithin(0.2), 1u);

    game.Get<DataSaveHandler>().SetInFight(true);
    // The fight outlasts the interval of 120 seconds without a save.
    EXPECT_EQ(savesWithin(200), 0u);
    game.Get<DataSaveHandler>().SetInFight(false);
    EXPECT_EQ(savesWithin(0), 1u) << "the save after the fight";
    // The interval starts anew with the save after the fight: nothing for 119 seconds, then one at
    // 120.
    EXPECT_EQ(savesWithin(119), 0u);
    EXPECT_EQ(savesWithin(1), 1u);
}

}
