#include <gmock/gmock.h>

#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/observable.hpp"
#include "foundation/setup.hpp"
#include "journal.hpp"
#include "memory_save_game.hpp"

using testing::HasSubstr;

namespace {

struct Purse {
    Observable<int> Level = 1;
    Observable<double> Money;
    Observable<std::string> Owner;
    Observable<std::vector<int>> Coins;
    DESCRIBE(Purse, (Level, Money, Owner, Coins))
};

struct Watcher {
    void Note() { Heard.Write(Name); }
    void NoteScene(const std::string& scene) { Heard.Write(Name + ':' + scene); }
    Journal& Heard;
    std::string Name;
};

struct Listening : testing::Test {
    Journal heard;
    Watcher a{heard, "a"}, b{heard, "b"};
    Purse purse;
    MessagingService messages;
};

TEST_F(Listening, AMemberTellsItsOwnWatchersOfRealChanges) {
    auto level = purse.Level.Watch({&a, &Watcher::Note});
    const auto money = purse.Money.Subscribe({&b, &Watcher::Note});
    EXPECT_EQ(heard.Read(), "a");
    purse.Level = 1;
    purse.Money += 0;
    purse.Owner = "Ada";
    EXPECT_EQ(heard.Read(), "");
    purse.Money -= 2;
    purse.Level = purse.Level + 1;
    EXPECT_EQ(heard.Read(), "b a");

    Purse copy = purse;
    copy.Level = 7;
    EXPECT_EQ(heard.Read(), "");
    purse = copy;
    EXPECT_EQ(heard.Read(), "a");
    EXPECT_TRUE(purse.Level == 7 && purse.Owner == "Ada" && purse.Money < 0 && purse.Level == *copy.Level);
    level.End();
    purse.Level = 8;
    EXPECT_EQ(heard.Read(), "");
}

TEST_F(Listening, AMemberTakesAnObserverOnce) {
    const LogCapture log;
    for (int i = 0; i < 2; ++i) purse.Level.addObserver({&a, &Watcher::Note});
    purse.Level = 2;
    for (int i = 0; i < 2; ++i) purse.Level.removeObserver({&a, &Watcher::Note});
    purse.Level = 3;
    EXPECT_EQ(heard.Read(), "a");
#ifdef DEVELOPMENT
    EXPECT_THAT(log.Text(), AllOf(HasSubstr("already contains callback"), HasSubstr("does not contain callback")));
#else
    EXPECT_EQ(log.Text(), "");
#endif
}

TEST_F(Listening, TheBusTakesAListenerTwiceAndRemovesTheLatest) {
    messages.Broadcast(GeneralEvents::SceneLoaded, "Nobody");
    for (Watcher* each : {&a, &b, &a}) messages.AddListener(GeneralEvents::SceneLoaded, {each, &Watcher::NoteScene});
    const auto unloading = messages.Subscribe(GeneralEvents::SceneUnloaded, {&b, &Watcher::Note});
    messages.Broadcast(GeneralEvents::SceneLoaded, "Town");
    EXPECT_EQ(heard.Read(), "a:Town b:Town a:Town");
    messages.RemoveListener(GeneralEvents::SceneLoaded, {&a, &Watcher::NoteScene});
    messages.Broadcast(GeneralEvents::SceneLoaded, "Map");
    messages.Broadcast(GeneralEvents::SceneUnloaded, "Town");
    EXPECT_EQ(heard.Read(), "a:Map b:Map b");
}

TEST_F(Listening, TheBusHandsOnTheRecordItselfAndKeepsOneSignatureForAName) {
    const EventKey<Purse&> filled{"Filled"};
    const EventKey<> twin{"Filled"};
    const auto filling = messages.Subscribe(filled, [](Purse& which) { which.Money += 5; });
    EXPECT_THROW(messages.AddListener(twin, {&a, &Watcher::Note}), MessagingService::ListenerException);
    EXPECT_THROW(messages.RemoveListener(twin, {&a, &Watcher::Note}), MessagingService::ListenerException);
    EXPECT_THROW(messages.Broadcast(twin), MessagingService::BroadcastException);
    messages.Broadcast(filled, purse);
    EXPECT_EQ(*purse.Money, 5);
}

struct PurseRepository : GenericDataRepository<Purse, SaveKey::InventoryData> {
    using GenericDataRepository::GenericDataRepository;
};

struct FailingRepository : GenericDataRepository<Purse, SaveKey::KingdomData> {
    using GenericDataRepository::GenericDataRepository;
    void LoadDataSpecific() override {
        if (Fails == AtOnce) throw std::runtime_error("no way");
        loadStored();
        if (Fails == HalfWay) throw std::runtime_error("no link");
    }
    enum { AtOnce, HalfWay, Never } Fails = AtOnce;
};

struct Saving : testing::Test {
    MemorySaveGame saveGame;
    Repositories all{saveGame};
};

TEST_F(Saving, ARecordIsSavedOnlyOnceItWasRead) {
    engine::Container context;
    context.Instance(all);
    context.Single<PurseRepository>();
    PurseRepository& purses = context.Get<PurseRepository>();
    all.SaveData();
    EXPECT_TRUE(saveGame.Texts.empty());

    purses.Data().Owner = "Ada";
    purses.Data().Coins.Change([](auto& coins) { coins.push_back(5); });
    all.SaveData();
    EXPECT_THAT(saveGame.Texts["InventoryData"], testing::MatchesRegex(R"(."Level":1,.*"Owner":"Ada","Coins":\[5\].)"));
    EXPECT_EQ(*PurseRepository(all).Data().Owner, "Ada");
}

TEST_F(Saving, AFailedLoadNeverOverwritesWhatIsStored) {
    const std::string stored = saveGame.Texts["KingdomData"] = R"({"Level":9})";
    const LogCapture log;
    FailingRepository failing(all), half(all);
    half.Fails = FailingRepository::HalfWay;
    EXPECT_EQ(*failing.Data().Level, 1);
    half.Data().Level = 2;
    half.Fails = FailingRepository::Never;
    EXPECT_EQ(*half.Data().Level, 2);
    all.SaveData();
    EXPECT_EQ(saveGame.Texts["KingdomData"], stored);
    EXPECT_THAT(log.Text(), HasSubstr("Exception when loading data into repository: no way"));

    failing.Fails = FailingRepository::Never;
    failing.Data().Level += 1;
    all.SaveData();
    EXPECT_THAT(saveGame.Texts["KingdomData"], HasSubstr(R"("Level":10)"));
}

TEST_F(Saving, OnlyWhatWasNeverStoredBeginsAnew) {
    const std::pair<std::string, bool> beginsAnew[] = {
        {"", true}, {"null", true}, {R"({"Level":9,"Own)", false}, {"<html>", false}, {"[9]", true}};
    const LogCapture log;
    for (const auto& [stored, isReplaced] : beginsAnew) {
        saveGame.Texts["InventoryData"] = stored;
        PurseRepository purses(all);
        purses.Data().Level += 1;
        all.SaveData();
        EXPECT_EQ(saveGame.Texts["InventoryData"] != stored, isReplaced) << stored;
    }
}

TEST_F(Saving, WhatANewerVersionHasAddedStaysInItsOwnSaveGame) {
    const std::pair<std::string, bool> accounts[] = {
        {R"({"Level":9,"Colour":"red"})", true}, {"", false}, {R"({"Level":9})", false}};
    for (const auto& [stored, hasColour] : accounts) {
        saveGame.Texts["InventoryData"] = stored;
        PurseRepository purses(all);
        for (int save = 0; save < 2; ++save) {
            purses.Data().Level += 1;
            all.SaveData();
            EXPECT_EQ(saveGame.Texts["InventoryData"].ends_with(R"("Colour":"red"})"), hasColour) << stored;
        }
    }
}

TEST_F(Saving, RecordsAreWrittenInTheOrderOfTheirKeys) {
    Journal written;
    const auto wonder = all.Enlist(SaveKey::WonderData, [&] { written.Write("wonder"); });
    const auto kingdom = all.Enlist(SaveKey::KingdomData, [&] { written.Write("kingdom"); });
    all.SaveData();
    EXPECT_EQ(written.Read(), "kingdom wonder");
}

engine::Routine count(int* frames) {
    for (;; ++*frames) co_await engine::NextFrame();
}

TEST(AsyncProcessor, RunsRoutinesForAsLongAsItLives) {
    engine::Design design;
    foundation::Register(design);
    engine::World world(design);
    int frames = 0;
    {
        AsyncProcessor processor(world);
        processor.Start(count(&frames));
        for (int i = 0; i < 3; ++i) world.Step(0.1);
    }
    world.Step(0.1);
    EXPECT_EQ(frames, 3);
}

}
