#include <gmock/gmock.h>

#include "backend/save/setup.hpp"
#include "backend/test_backend.hpp"
#include "clash/scene/camera.hpp"
#include "clash/scene/installer.hpp"
#include "engine/core/application.hpp"
#include "engine/ui/button.hpp"
#include "journal.hpp"
#include "military/chests/chest_data.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/back_actions.hpp"
#include "test_fight.hpp"

namespace {

class AFightScene : public testing::Test, public TestFight {
protected:
    GameOverClashAction::Type loggedEnding() { return Observer.ClashActions.Last<GameOverClashAction>()->GameOverType; }
};

TEST_F(AFightScene, OpensAfterFourSecondsAndStartsWhenItsStartViewEnds) {
    Load();
    bool isOpened = false;
    Fight().ClashOpened.Add([&] { isOpened = true; });
    Wait(3.9);
    EXPECT_FALSE(isOpened);
    Wait(1);
    EXPECT_TRUE(isOpened);
    EXPECT_FALSE(Fight().HasStarted()) << "the search screen has only just left";
    Wait(2);
    EXPECT_TRUE(Fight().IsRunning());
    EXPECT_FALSE(Seen<engine::DeviceInfo>().SlowsDownWhenIdle);

    Unload();
    EXPECT_TRUE(Seen<engine::DeviceInfo>().SlowsDownWhenIdle);
    EXPECT_FALSE(*Observer.IsInFight);
}

TEST_F(AFightScene, ShowsTheResultAfterTheLogoAndTheReportWhicheverIsLater) {
    struct Case {
        double Report;
        bool Fails;
        double Result;
    };
    const LogCapture log;
    for (const auto& [report, fails, result] : {Case{0.4, false, 2.5}, {3, false, 3}, {0.4, true, 2.5}}) {
        ReportSeconds = report;
        ReportFails = fails;
        Begin();
        Fight().Game.WinGame();
        EXPECT_EQ(End().Won, true);
        Wait(result - 0.1);
        EXPECT_FALSE(End().Reward) << report;
        Wait(0.2);
        ASSERT_TRUE(End().Reward) << report;
        EXPECT_EQ(End().Reward->RewardId, "chest1");
        Unload();
    }
    EXPECT_THAT(log.Text(), testing::HasSubstr("no report"));
}

TEST_F(AFightScene, GivesOneChestOnlyForAWinThatKeepsIt) {
    using enum GameOverClashAction::Type;
    struct Case {
        GameOverClashAction::Type Ending;
        bool Discards;
        std::size_t ChestsAfter;
    };
    int collected = 0;
    Observer.OnChestCollected.Add([&] { ++collected; });
    for (const auto& [ending, discards, chests] :
         {Case{Concede, false, 0}, {Loss, false, 0}, {Win, true, 0}, {Win, false, 1}}) {
        WaysBack = 0;
        Begin();
        if (ending == Win) Fight().Game.WinGame();
        if (ending == Concede) Fight().Game.LooseGame();
        if (ending == Loss) Fight().Attacker.Resources.Deplete(100);
        if (ending == Loss) Fight().Attacker.Resources.Deplete(1e6);
        EXPECT_EQ(loggedEnding(), ending);
        Wait(2.6);
        End().AnimationFinished({"chest1", discards});
        End().AnimationFinished({"chest1", discards});
        EXPECT_EQ(WaysBack, 1);
        EXPECT_EQ(Chests.Data().InventoryItems()->size(), chests);
        EXPECT_EQ(collected, int(chests));
        Unload();
    }
    EXPECT_EQ(Heard("victory"), 2);
    EXPECT_EQ(Heard("defeat"), 2);
}

TEST_F(AFightScene, CheersOnlyWhenTheCastleHasFallenAndTellsADefeatAtOnce) {
    Begin();
    Fight().Defender.DepleteHealth(1e7, nullptr);
    Wait(0.8);
    EXPECT_EQ(Heard("victory"), 0);
    Wait(0.2);
    EXPECT_EQ(Heard("victory"), 1);
    Unload();

    Begin();
    Fight().Game.LooseGame();
    Frame();
    EXPECT_EQ(Heard("defeat"), 1);
}

TEST_F(AFightScene, StandsStillBehindItsSettingsAlsoIfTheyWereOpenedBeforeTheStart) {
    Load();
    Wait(1);
    Tap("SettingsButton");
    Wait(8);
    EXPECT_TRUE(Fight().IsPaused());
    EXPECT_EQ(Fight().GameTimer.GetTime(), Rules.ClashGameTime());

    Tap("Music");
    EXPECT_FALSE(Seen<ISoundService>().Music());
    Tap("Continue");
    EXPECT_LT(Fight().GameTimer.GetTime(), Rules.ClashGameTime());

    Seen<BackActionService>().PerformBackAction();
    Wait(0.5);
    Tap("GiveUp");
    EXPECT_FALSE(Fight().Game.Result());
    Tap("Concede");
    EXPECT_TRUE(Fight().Game.Result()->Conceded);
}

TEST_F(AFightScene, HidesItsClockWhenTheTimeIsOverAndTheFightGoesOn) {
    for (int fight = 0; fight < 2; ++fight) {
        Begin();
        const engine::Node& clock = *Scene->Find("FightClock");
        Fight().GameTimer.PushSeconds(int(Fight().GameTimer.GetTime()) - 2);
        Wait(0.5);
        EXPECT_TRUE(clock.IsSwitchedOn());
        Wait(3);
        EXPECT_FALSE(clock.IsSwitchedOn());
        EXPECT_FALSE(Fight().Game.Result());
        Unload();
    }
}

TEST_F(AFightScene, OfALessonCannotBeConcededAndKeepsTheLessonsPause) {
    Parameters.CanConcedeFight = false;
    Begin();
    EXPECT_FALSE(Scene->Find("GiveUp")->IsActive());

    Seen<PauseFightSignal>()(true);
    Tap("SettingsButton");
    Seen<BackActionService>().PerformBackAction();
    Seen<BackActionService>().PerformBackAction();
    EXPECT_TRUE(Fight().IsPaused());
}

TEST_F(AFightScene, KeepsItsCameraStillAndTheWholeCampInViewOnEveryScreen) {
    Begin();
    engine::Screen& screen = Seen<engine::Screen>();
    for (const glm::ivec2 size : {glm::ivec2(540, 960), {432, 960}, {720, 960}, {1280, 720}}) {
        screen.Size = size;
        screen.OnResized();
        Wait(0.1);
        const engine::Placement camera = Scene->Find("Camera")->Local();
        Wait(1);
        EXPECT_EQ(Scene->Find("Camera")->Local(), camera);
        const float band = PixelOf("BottomBand").y * 2;
        for (const float x : {-6.8f, 6.8f}) {  // the outer edges of the tents
            const glm::vec3 corner = *Seen<engine::Interface>().World->ToScreen({x, 0, 6});
            EXPECT_TRUE(corner.x > 0 && corner.x < size.x && corner.y > band) << size.x;
            EXPECT_NEAR(Seen<engine::Interface>().World->ToScreen({x, 0, -9})->x, corner.x, 0.1) << "no parallel lanes";
        }
    }
}

TEST_F(AFightScene, LeavesNoNodeBehindAfterTwentyFights) {
    const auto components = [&] { return World.Root().GetAll<engine::Component>().size(); };
    const std::size_t before = components();
    for (int fight = 0; fight < 20; ++fight) {
        Load();
        Fight().Start();
        Send("Tank", 1, UnitAllegiance::ATTACKER);
        Send("SteamRifleman", 1, UnitAllegiance::DEFENDER);
        Wait(3 + 0.1 * fight);  // a different time for each fight, so that some end while a blow is in flight
        Unload();
    }
    EXPECT_EQ(components(), before);
}

TEST(FitCamera, GrowsWithTheBandsAndShiftsAwayFromTheTallerOne) {
    struct Case {
        BoundaryOffset Bands;
        float Aspect, Height, Shift;
    };
    for (const auto& [bands, aspect, height, shift] : {Case{{0, 0}, 1, 20, 0},
                                                       {{240, 240}, 1, 25, 0},
                                                       {{200, 400}, 1, 26.25f, -2000 / 1320.f},
                                                       {{0, 0}, 0.25f, 40, 0},
                                                       {{1000, 920}, 1, 40, 0}}) {
        const CameraFit fit = FitCamera({10, 20}, bands, 1920, aspect);
        EXPECT_FLOAT_EQ(fit.VisibleHeight, height);
        EXPECT_FLOAT_EQ(fit.Shift, shift);
    }
}

TEST(TheCheckOfTheSaveGame, PausesTheFightUnlessThatIsPausedAlready) {
    TestBackend game(backend::save::Bind);
    PauseFightSignal pause;
    SaveSyncer& syncer = game.Get<SaveSyncer>();
    const PauseDuringSaveCheck duringCheck(syncer, pause);
    for (const bool wasPaused : {false, true}) {
        pause(wasPaused);
        Journal told;
        const engine::Subscription pauses =
            pause.Subscribe([&](bool isPaused) { told.Write(isPaused ? "pause" : "go on"); });
        syncer.IsChecking = true;
        syncer.IsChecking = false;
        EXPECT_EQ(told.Read(), wasPaused ? "" : "pause go on");
    }
}

}
