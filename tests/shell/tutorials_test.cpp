/*
 * Plays tutorials with an in-memory save and small views described in JSON. Begin adds two
 * tutorials and their layer and then starts the game, Set switches the conditions that invoke,
 * solve or hide steps, and Seen lets frames pass and tells which views are up. Finished steps and
 * WritingEffects write into one journal, which Read empties, so a test compares the order of
 * events as a string. The last test uses a fixture of its own for a finger that moves on a tap.
 */
#include "backend/save/data_save_handler.hpp"
#include "backend/save/setup.hpp"
#include "backend/test_backend.hpp"
#include "conditions_fixture.hpp"
#include "engine/design/register.hpp"
#include "engine/hand_fixture.hpp"
#include "engine/motion/timeline.hpp"
#include "foundation/balance.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "memory_save_game.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shell/tutorials/tutorial_view.hpp"

struct SavingGame {  // a base class, because the handler must outlive the fixture's world
    TestBackend Backend{backend::save::Bind};
    DataSaveHandler& Saves = Backend.Get<DataSaveHandler>();
};

// Writes a word into the journal.
class WritingEffect : public TutorialEffect {
public:
    void Construct(Journal& journal) { _journal = &journal; }

private:
    // The callback holds copies of the pointer and the word, not of this, because a delayed effect
    // may run after its view and the effect in it are gone.
    engine::Callback<> action() const override {
        return [journal = _journal, word = _word] { journal->Write(word); };
    }

    Journal* _journal = nullptr;
    std::string _word;
    DESCRIBE(WritingEffect, (_word), TutorialEffect)
};

class TutorialsTest : protected SavingGame, public ConditionsTest {
protected:
    TutorialsTest() {
        shell::tutorials::Register(_design);
        _design.Register<WritingEffect>();
        Add(R"({ "name": "Plain", "ShowHide": { "IsHiddenAtFirst": true }, "TutorialViewModel": {} },
               { "name": "Other", "use": "Plain" })");
        _context.Instance<IDataRepository>(_saveGame);
        _context.Instance<ConfigService>(_config);
        _context.Instance(_messages);
        _context.Instance(_journal);
        _context.Instance(Saves);
        _context.Single<Repositories>();
        _context.Single<LoadingSceneDataRepository>();
        _context.Single<TutorialOptions>();
        shell::tutorials::Bind(_context);
        _context.Open();
        _messages.AddListener(TutorialEvents::TutorialStepFinished,
                              [this](TutorialData& step) { _journal.Write(step.TemplateID); });
    }

    void Begin(const std::string& steps, const std::string& otherSteps = "") {
        Add(R"({ "name": "TutorialTemplates", "TutorialTemplates": { "Tutorials": [ { "Tutorial": { "Steps": {)" +
            steps + R"(} } }, { "Tutorial": { "Steps": {)" + otherSteps + "} } } ] } }");
        Show(R"({ "name": "Layer", "TutorialLayer": {} })");
        _messages.Broadcast(GeneralEvents::GameStarted);
    }
    // Names are cut at the bracket, so "Plain(Clone)" counts as "Plain". No view gives "" and two
    // at once would give "PlainOther", so a single name also proves that no other view is up.
    std::string Seen(int frames = 2) {
        Pass(frames);
        std::string names;
        for (const auto& view : Find("Layer").Children()) names += view->Name.substr(0, view->Name.find('('));
        return names;
    }
    TutorialViewModel& View() { return *engine::Ref(Find("Layer").GetActive<TutorialViewModel>()); }
    TutorialService& Service() { return _context.Get<TutorialService>(); }
    bool IsBlocked(const BlockableID& id) { return _context.Get<BlockableService>().IsBlockableIDBlocked(id); }

    MemorySaveGame _saveGame;
    TestConfig _config;
    MessagingService _messages;
    Journal _journal;
};

TEST_F(TutorialsTest, StepsComeOneAtATimeInTheOrderInWhichTheyBecameDue) {
    Begin(R"("First": { "View": "Plain" }, "Moot": { "Solve": "B", "View": "Plain" },
             "Last": { "Solve": "C", "View": "Plain" })",
          R"("Aside": { "Invoke": "A", "Delay": 0.5, "View": "Other" })");
    auto& isLoading = _context.Get<LoadingSceneDataRepository>().Data().ChangingScene;
    isLoading = true;
    EXPECT_EQ(Seen(), "");
    isLoading = false;
    EXPECT_EQ(Seen(), "Plain");

    // A holds only for a moment, yet Aside stays due. B solves Moot while First still has the
    // layer, so Moot is later reported as finished without being shown.
    Set("A");
    Set("A", false);
    Set("B");
    EXPECT_EQ(Seen(60), "Plain");
    View().Solve();
    // Aside's half second begins only when First has gone: the 60 frames before do not count, 25
    // more are too few and 35 are enough.
    EXPECT_EQ(Seen(25), "");
    EXPECT_EQ(Seen(10), "Other");
    View().Solve();
    EXPECT_EQ(Seen(), "Plain");
    Set("C");
    EXPECT_EQ(Seen(), "");
    EXPECT_EQ(_journal.Read(), "First Moot Aside Last");

    // C holds by now, so First is not reactivated. A does not, so Aside is, and the next Set("A")
    // invokes it again. The unknown id beside it is passed over.
    Add(R"({ "name": "Again", "ConditionalTutorialReactivator": { "_entries": [
        { "_tutorialsToReactivateIDs": "First", "_dontReactivateAnymoreCondition": "C" },
        { "_tutorialsToReactivateIDs": ["Unknown", "Aside"], "_dontReactivateAnymoreCondition": "A" } ] } })");
    _world.Make("Again", _world.Root());
    Set("A");
    EXPECT_EQ(Seen(40), "Other");
}

TEST_F(TutorialsTest, ALessonIsFinishedBeforeAnotherBeginsAndNoneDuringACelebration) {
    Begin(R"("Speech": { "View": "Plain" }, "Finger": { "View": "Plain", "Continues": true, "Delay": 0.5 })",
          R"("Aside": { "View": "Other" })");
    EXPECT_EQ(Seen(), "Plain");
    View().Solve();
    // This is the view of Finger, the step that continues the lesson. Aside has been due from the
    // start, so "Other" here would mean that it had cut in.
    EXPECT_EQ(Seen(40), "Plain");
    engine::Subscription celebration = _context.Get<Celebrations>().Begin();
    // A celebration makes the layer invisible but leaves the view in it, so the step can still be
    // solved. What is due next waits for the celebration's end.
    EXPECT_EQ(Seen(40), "Plain");
    EXPECT_EQ(engine::CanvasGroup::In(Find("Layer")).Alpha, 0) << "a hint would cover the celebration";
    View().Solve();
    EXPECT_EQ(Seen(40), "");
    celebration.End();
    EXPECT_EQ(Seen(), "Other");
}

TEST_F(TutorialsTest, ARunOfTapsThatBeganTooEarlyDoesNotCloseASpeech) {
    Add(R"({ "name": "Speech", "use": "Plain", "TutorialViewModel": { "_minSeconds": 0.8 } })");
    Begin(R"("First": { "View": "Speech" })");
    // A tap that comes too early starts the wait anew. The three pauses of 45 frames add up to far
    // more than 0.8 seconds, yet the speech stays until 65 frames pass without a tap.
    for (int tap = 0; tap < 3; ++tap) {
        ASSERT_EQ(Seen(45), "Speech");
        View().Solve();
    }
    EXPECT_EQ(Seen(65), "Speech");
    View().Solve();
    EXPECT_EQ(Seen(), "") << "a tap after a pause is meant for the speech";
}

TEST_F(TutorialsTest, ARunOfTapsThatDoesNotEndClosesASpeechAtLast) {
    Add(R"({ "name": "Speech", "use": "Plain", "TutorialViewModel": { "_minSeconds": 0.8 } })");
    Begin(R"("First": { "View": "Speech" })");
    // With 15 frames between taps no single pause is long enough, so only the length of the whole
    // run can close the speech, after about 16 * 15 = 240 frames. The bound of 30 ends the loop
    // should it never close.
    int taps = 0;
    for (; taps < 30 && Seen(15) == "Speech"; ++taps) View().Solve();
    EXPECT_NEAR(taps, 16, 1);
}

TEST_F(TutorialsTest, APartingObjectLeavesEverythingElseBlockedUntilTheDeedIsDone) {
    const std::string guard =
        R"({ "name": "Guard", "BlockOnDestroy": { "_blockablesToActivate": "TapButton", "_until": "A" } })";
    Show(guard);
    EXPECT_FALSE(IsBlocked("TownShopButton"));
    Find("Guard").Destroy();
    Pass();
    EXPECT_TRUE(IsBlocked("TownShopButton"));
    EXPECT_FALSE(IsBlocked("TapButton"));
    Set("A");
    EXPECT_FALSE(IsBlocked("TownShopButton"));

    // A already holds when this guard goes, so a block placed now would wait for something that
    // has already happened.
    Show(guard);
    Find("Guard").Destroy();
    Pass();
    EXPECT_FALSE(IsBlocked("TownShopButton")) << "the player was quicker than the block";
}

TEST_F(TutorialsTest, AStepThatMayNotBeSeenGivesTheControlsBack) {
    Add(R"({ "name": "Strict", "use": "Plain", "RemoveDefaultUnblockIDsDuringTutorial": { "_blockableIDs": "TownCameraMove" },
             "ExclusiveBlockableTutorialActivator": { "_blockablesToActivate": "TapButton", "_unblockAllOnTutorialHide": true } })");
    Begin(R"("Tap": { "While": "A", "View": "Strict" })");
    // The view starts and ends hidden and goes through both changes twice. TownCameraMove must be
    // blocked exactly while it is shown, and each hiding must undo that.
    for (const bool mayBeSeen : {false, true, false, true, false}) {
        Set("A", mayBeSeen);
        EXPECT_EQ(Seen(), mayBeSeen ? "Strict" : "");
        EXPECT_EQ(IsBlocked(TownBlockableID::TownCameraMove), mayBeSeen);
        EXPECT_FALSE(IsBlocked(TownBlockableID::TapButton) || IsBlocked(GlobalBlockableID::BackAction));
    }
    _context.Get<BlockableService>().BlockAllBut({});
    EXPECT_FALSE(IsBlocked(TownBlockableID::TownCameraMove));
}

TEST_F(TutorialsTest, EffectsKeepToTheirMomentsAndAreNotLostWhenThePlayerLeaves) {
    Add(R"({ "name": "Busy", "use": "Plain", "TutorialViewModel": { "_minSeconds": 0.5 }, "children": [
        { "WritingEffect": { "_word": "each" } },
        { "WritingEffect": { "_word": "first", "_moment": "FirstDisplay" } },
        { "WritingEffect": { "_word": "solved", "_moment": "Solved", "_delay": 0.2 } },
        { "WritingEffect": { "_word": "closed", "_moment": "Closing", "_delay": 5 } } ] })");
    _context.Get<TutorialRewardSignal>().Add([&](const RewardConfig&) { _journal.Write("reward"); });
    Begin(R"("BuildSixthTownPopup": { "While": "A", "View": "Busy" })");
    // Shown, hidden and shown again: "each" is written at both displays, "first" only once. So few
    // frames pass that the Solve below falls short of the 0.5 seconds and is ignored.
    for (const bool mayBeSeen : {true, false, true}) {
        Set("A", mayBeSeen);
        Pass(2);
    }
    View().Solve();
    EXPECT_EQ(_journal.Read(), "each first each") << "that tap came too early";

    Pass(65);
    TutorialViewModel& view = View();
    // Two calls count as one: there is a single reward and a single finished step. After the next
    // 30 frames the effect delayed by 0.2 seconds has run, while the one delayed by 5 is still
    // waiting.
    view.Solve();
    view.Solve();
    Pass(30);
    EXPECT_EQ(_journal.Read(), "reward BuildSixthTownPopup solved");
    // Losing the focus runs the waiting effect at once. The second loss finds nothing left, so
    // "closed" is not written twice.
    for (const bool isFocused : {false, true, false}) _context.Get<engine::Application>().Focus(isFocused);
    EXPECT_EQ(_journal.Read(), "closed");
}

TEST_F(TutorialsTest, ASaveWaitsForNoDelayedEffect) {
    Add(R"({ "name": "Gift", "use": "Plain",
             "WritingEffect": { "_word": "gift", "_moment": "Closing", "_delay": 5 } })");
    Begin(R"("First": { "View": "Gift" })");
    EXPECT_EQ(Seen(), "Gift");
    View().Solve();
    EXPECT_EQ(_journal.Read(), "First");
    // The save does not leave the effect waiting for its 5 seconds: it has run by the time
    // SilentSave returns.
    Saves.SilentSave(DataSaveHandler::When::Now);
    EXPECT_EQ(_journal.Read(), "gift");
}

TEST_F(TutorialsTest, AStoredTaskThatTheGameNoLongerHasIsForgotten) {
    TutorialsData stored;
    stored.CurrentKeyTutorial = stored.FindOrCreate("Retired");
    // No template is called "Retired", so the stored pointer must end up null instead of naming a
    // task that nobody can solve.
    _saveGame.Set(stored, "TutorialsData");
    Begin(R"("Save": { "Solve": "A", "IsKeyTutorial": true, "View": "Plain" })");
    EXPECT_FALSE(*_context.Get<TutorialsDataRepository>().Data().CurrentKeyTutorial);
}

TEST_F(TutorialsTest, AKeyTutorialIsKeptAtHandAndSaved) {
    Add(R"({ "name": "Task", "use": "Plain", "TutorialViewModel": { "_maxSeconds": 0.5 },
             "ExclusiveBlockableTutorialActivator": { "_unblockAllOnTutorialHide": true } })");
    Begin(R"("Save": { "Solve": "A", "IsKeyTutorial": true, "View": "Task" })");
    EXPECT_EQ(Seen(), "Task");
    // _maxSeconds takes the view away after half a second but leaves the step unsolved, so a
    // request can show it again.
    EXPECT_EQ(Seen(40), "");
    Service().RequestKeyTutorialDisplay();
    EXPECT_EQ(Seen(), "Task");
    EXPECT_FALSE(IsBlocked(TownBlockableID::TapButton));

    _context.Get<Repositories>().SaveData();
    const TutorialsData loaded = _saveGame.Get<TutorialsData>("TutorialsData").value();
    // This compares pointers: after loading, the current tutorial must be the very object in the
    // list, not a copy that could drift away from it.
    EXPECT_EQ(*loaded.CurrentKeyTutorial, loaded.TutorialDatas.at(0));
    EXPECT_TRUE(loaded.TutorialDatas.at(0)->InvokedBefore);

    Set("A");
    EXPECT_EQ(Seen(), "");
    EXPECT_THROW(Service().RequestKeyTutorialDisplay(), std::logic_error);
}

class TheGuidesFinger : public HandTest {
protected:
    TheGuidesFinger() { shell::tutorials::Register(_design); }
};

TEST_F(TheGuidesFinger, CallsWhenThePlayerTapsOnSomethingElse) {
    _design.Add(R"({ "name": "Grow", "Clip": { "Tracks": { "scale": [[0, 1], [1, 2]] } } })", "clips");
    Show(R"({ "name": "Screen", "children": [
        { "name": "Finger", "Rect": [500, 500, 10, 10], "Timeline": { "Clip": "Grow" }, "CallOnAnyTap": {} },
        { "name": "Elsewhere", "Rect": [0, 0, 200, 200], "Button": {} } ] })");
    Pass(10);
    // The clip grows from 1 to 2 within a second, so a scale of exactly 1 after ten frames means
    // that it has not started.
    EXPECT_EQ(Find("Finger").Motion().Scale.x, 1);
    Tap("Elsewhere");
    Pass(10);
    EXPECT_GT(Find("Finger").Motion().Scale.x, 1);
}
