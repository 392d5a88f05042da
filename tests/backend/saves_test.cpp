/*
 * Drives loading, saving, pausing and resuming of a save game against a scripted server and
 * compares what happened as one short string. The Loading tests script a reply, run the loader and
 * look at the journal, the gold and the requests. Playing adds the save handler and the syncer and
 * turns their signals into words in Told. Journals and Server.Asked() forget what they have given
 * out, so an expectation covers just the steps since the last reading. Settle runs frames of zero
 * seconds, so a test has to move time on itself.
 */
#include <gmock/gmock.h>

#include "backend/accounts/account_switch.hpp"
#include "backend/save/older_save.hpp"
#include "backend/save/remote_match_repository.hpp"
#include "backend/save/save_game_loader.hpp"
#include "backend/save/save_syncer.hpp"
#include "backend/save/setup.hpp"
#include "engine/core/application.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/restart.hpp"
#include "journal.hpp"
#include "test_backend.hpp"

using namespace engine;
using testing::HasSubstr;
using Reply = ScriptedHttp::Reply;
using Waiting = RequestHandler::Waiting;

namespace {

// ScriptedHttp turns status 0 into a network error, which leaves the client not knowing whether
// the server got the request.
const Reply lost{"", 0};
// The json goes in as it is: null stands for a player without a save game, while a quoted text is
// a string where an object belongs. The default key and id are those that a load for the test
// account expects.
Reply stored(const std::string& json, const std::string& key = "LocalData", const std::string& id = "player") {
    return {R"({"success":true,"id":")" + id + R"(","key":")" + key + R"(","saveGame":)" + json + '}'};
}
Reply savedBy(const std::string& device) { return stored(R"({"DeviceId":")" + device + R"(","Data":{"Gold":"7"}})"); }

class Loading : public testing::Test, protected TestBackend {
protected:
    // Returns the events, a colon, the gold and " sent" if the last request was a save. "loaded:2
    // sent" thus means that loading succeeded with gold 2 and ended by sending a container.
    std::string load(const Reply& reply) {
        Server.Replies["GET /savegame"] = {reply};
        Get<AsyncProcessor>().Start(loader.Load());
        Settle();
        return journal.Read() + ':' + Saves.GetText("Gold") +
               (Server.Asked().ends_with("POST /savegame") ? " sent" : "");
    }

    // Declared before the two subscriptions whose handlers write into it, so it is destroyed after
    // them.
    Journal journal;
    LogCapture log;
    SaveGameLoader& loader = Get<SaveGameLoader>();
    Subscription loaded = loader.OnLoadSuccess.Subscribe([this] { journal.Write("loaded"); });
    Subscription failed = loader.OnLoadFailed.Subscribe([this] { journal.Write("failed"); });
};

TEST_F(Loading, NeverTakesABadAnswerForAnEmptySaveGame) {
    // No connection, a refusal, a cut-off text, wrong types, another version, and a wrong key or
    // id must all count as failures. Only null under the right key and id means a new game, as a
    // test below shows.
    for (const Reply& reply :
         {lost, Reply{R"({"success":false})"}, Reply{R"({"success":true,"saveGame":{"Da)"}, stored("\"text\""),
          stored(R"({"Data":{"Gold":{}}})"), stored(R"({"Data":7})"),
          stored(R"({"Data":{},"#version":"LocalData_v9"})"), Reply{}, stored("{}"),
          Reply{R"({"success":true,"id":"player","key":"LocalData"})"}, stored("null", "MatchProgress"),
          stored("null", "LocalData", "someone"), stored(R"({"Data":{}})", "LocalData", "someone")}) {
        EXPECT_EQ(load(reply), "failed:") << reply.Body;
        // After a failed load both ways of saving must stay silent. One request here would put
        // this 0 over the game that the server still holds.
        Saves.SetText("Gold", "0");
        Saves.Save();
        Saves.SaveSync(Waiting::UntilSent);
        EXPECT_EQ(Server.Asked(), "");
    }
}

TEST_F(Loading, TellsOfAnotherDevice) {
    EXPECT_EQ(load(savedBy(Get<DeviceIdHandler>().Id())), "loaded:7");
    EXPECT_FALSE(Saves.HasUnhandledDeviceMismatchMessages);
    EXPECT_EQ(load(savedBy("tablet")), "loaded:7");
    EXPECT_TRUE(Saves.HasUnhandledDeviceMismatchMessages);
    // The flag is kept only while nobody listens. With a handler added, the message goes there
    // before the success is told, and nothing is left over.
    Saves.OnLoadingSucceededDeviceMismatch.Add([this] { journal.Write("elsewhere"); });
    EXPECT_EQ(load(savedBy("tablet")), "elsewhere loaded:7");
    EXPECT_FALSE(Saves.HasUnhandledDeviceMismatchMessages);
}

TEST_F(Loading, BeginsWithTheOlderFileOrItsBackup) {
    // The first save is lost and the default reply answers the later ones. For a null save game
    // the loader sends a container at once and succeeds only if that arrives, so the same answer
    // gives first "failed", then "loaded".
    Server.Replies["POST /savegame"] = {lost, {}};
    EXPECT_EQ(load(stored("null")), "failed: sent");
    EXPECT_EQ(load(stored("null")), "loaded: sent");
    EXPECT_FALSE(Saves.HasUnhandledDeviceMismatchMessages);
    {
        // Within this block saves also reach the older local file. After gold 1 and then 2, the
        // file holds 2 and its backup 1.
        const UniversalSaveLoadService olderVersion(Saves, Get<LocalDataRepository>());
        for (const int gold : {1, 2}) {
            Saves.Set(gold, "Gold");
            Saves.Save();
        }
    }
    EXPECT_EQ(load(stored("null")), "loaded:2 sent");
    Get<Files>().Write("KeptGameRecord.cry", "torn");
    // A new repository reads the folder afresh. The torn file makes it fall back to the backup,
    // hence gold 1 and not 2.
    LocalDataRepository atNextStart(Get<Files>());
    EXPECT_EQ(SaveLoadService(atNextStart).Load().Data.at("Gold"), "1");
}

TEST_F(Loading, BringsAContainerThatFellBehindInStepAgain) {
    Saves.OnSavingFailed.Add([this](const RequestError& error) { journal.Write(error.message); });
    Saves.SetText("Town", R"({"$version":"v1"})");
    Saves.Save();
    // SaveCounts holds the number of saves by device, here 1 for this one. It and Town are texts
    // inside the JSON, so their quotes are escaped, and a record's "$version" travels as
    // "#version".
    EXPECT_EQ(*Server.Sent.back().Body,
              R"({"key":"LocalData","saveGame":{"DeviceId":")" + Get<DeviceIdHandler>().Id() +
                  R"(","Data":{"SaveCounts":"{\")" + Get<DeviceIdHandler>().Id() +
                  R"(\":1}","Town":"{\"#version\":\"v1\"}"},"#version":"LocalData_v1","#type":"Velmora.LocalData"},)"
                  R"("isSync":false,"#type":"SaveGameRequest"})");
    // The empty container is behind the save just sent. Neither attempt below adds a request: the
    // single POST that Asked() returns belongs to the first Save.
    Saves.Initialize({});
    Saves.SaveSync(Waiting::No);
    Saves.Save();
    Settle();
    EXPECT_EQ(journal.Read(), "Increment smaller than expected.");
    EXPECT_EQ(Server.Asked(), "POST /savegame");

    // Loading brings the container and the expected count together again, so the next save goes
    // out.
    load(savedBy("tablet"));
    Saves.Save();
    EXPECT_EQ(Server.Asked(), "POST /savegame");
}

TEST_F(Loading, ContinuesWithASaveThatHasNotArrivedUnlessAnotherDeviceHasSavedSince) {
    const std::string self = Get<DeviceIdHandler>().Id();
    // The counts end up in a text within the JSON, so callers must pass their quotes already
    // escaped.
    const auto save = [&](const std::string& device, const std::string& counts) {
        return stored(R"({"DeviceId":")" + device + R"(","Data":{"Gold":"7","SaveCounts":"{)" + counts + R"(}"}})");
    };
    // Each unsent save has gold 8 and counts tablet 4 and this device 1. It goes on if it covers
    // the stored counts: tablet 4 and own 1 are covered, while tablet 5 or own 9 is ahead, so the
    // stored gold 7 wins. The stored game also wins if the save was confirmed, as in the second
    // case, or if it has no counts to compare.
    const struct {
        Reply Stored, ToSave;
        std::string Outcome;
    } cases[] = {
        {save("tablet", R"(\"tablet\":4)"), lost, "loaded:8 sent"},
        {save("tablet", R"(\"tablet\":4)"), {R"({"success":true})"}, "loaded:7"},
        {save("tablet", R"(\"tablet\":5)"), lost, "loaded:7"},
        {savedBy("a phone with an older version"), lost, "loaded:7"},
        {save(self, R"(\"tablet\":4,\")" + self + R"(\":1)"), lost, "loaded:8 sent"},  // only its answer was lost
        {save(self, R"(\"tablet\":4,\")" + self + R"(\":9)"), lost, "loaded:7"},       // the file is from an old backup
    };
    for (const auto& each : cases) {
        // An unsent save would outlast its case and change what the next one loads.
        Get<UnsentSave>().Forget();
        EXPECT_EQ(load(save("tablet", R"(\"tablet\":4)")), "loaded:7");
        Saves.SetText("Gold", "8");
        // The first reply is for the save of this case, the second for the one that the load
        // afterwards may send.
        Server.Replies["POST /savegame"] = {each.ToSave, {}};
        Saves.SaveSync(Waiting::No);
        Settle();
        Server.Asked();
        EXPECT_EQ(load(each.Stored), each.Outcome) << &each - cases;
    }
}

TEST_F(Loading, OfRunningMatchesThatFailsLeavesNothingToWriteOverThem) {
    RemoteMatchRepository& matches = Get<RemoteMatchRepository>();
    // The script ignores the query, so match progress comes from the same GET /savegame as the
    // save game. The rounds get one match, no answer, and no stored progress. The lost answer must
    // also undo the first load, or old matches would be written over the stored ones.
    Server.Replies["GET /savegame"] = {stored(R"({"RunningMatches":{"phone":{"MatchId":"m"}}})", "MatchProgress"), lost,
                                       stored("null", "MatchProgress")};
    for (const char* running : {"1", "none", "0"}) {
        matches.LoadFromBackend();
        Settle();
        EXPECT_EQ(matches.IsLoaded() ? std::to_string(matches.Data().RunningMatches.size()) : "none", running);
        Server.Asked();
        matches.SaveToBackendSync(RequestHandler::Waiting::No);
        Settle();
        EXPECT_EQ(Server.Asked().empty(), !matches.IsLoaded());
    }
}

// A kingdom whose only data is the time up to which it has earned, in seconds since the test began.
struct Playing : TestBackend {
    // Each handler adds one word to Told, so the order of the words is the order of the events.
    // "sent:8" means that a container went out whose kingdom had earned up to second 8.
    Playing() : TestBackend(backend::save::Bind) {
        Handler.OnStamp.Add([this](DateTime now) { Stamp = int((now.ToUtc() - Began).TotalSeconds()); });
        Get<SaveProcessStartedSignal>().Add([this] { Told.Write("started"); });
        Get<SaveProcessFinishedSignal>().Add(
            [this](SaveResult r) { Told.Write(r == SaveResult::Failed ? "failed" : "saved"); });
        Get<RestartsAskedFor>().OnRestart.Add([this] { Told.Write("restart"); });
        Syncer.IsChecking.addObserver([this] { Told.Write(Syncer.IsChecking ? "covered" : "free"); });
        Saves.OnSending.Add([this](const LocalData& data) { Told.Write("sent:" + data.Data.at("KingdomData")); });
        Clock.AutoResync = true;
    }
    // Told and the other members are destroyed before the base closes the world. A save at that
    // point would call the handlers above, which write into Told.
    ~Playing() { Handler.GiveWay(); }  // saves nothing more

    std::string Outcome() {
        Settle();
        return Told.Read();
    }
    // The time passes while the game is still paused. The answer is scripted only then, because
    // AnswerTime fixes the time at the moment of its call.
    void Resume(double after, std::optional<Reply> time = {}) {
        Pass(after);
        AnswerTime(time);
        Get<Application>().Pause(false);
    }
    void AnswerTime(std::optional<Reply> time = {}) {
        const std::string now = ToJson(std::int64_t(Clock.UtcNow().ToUnixMilliseconds()));
        Server.Replies["GET /time"] = {time.value_or(Reply{R"({"success":true,"time":)" + now + '}'})};
    }
    // The date is a save game of its own under the key SaveDate, and its content is a bare number.
    Reply Date(double seconds) const {
        return stored(ToJson((Began + TimeSpan::FromSeconds(seconds)).ToBinary()), "SaveDate");
    }

    DataSaveHandler& Handler = Get<DataSaveHandler>();
    SaveSyncer& Syncer = Get<SaveSyncer>();
    const DateTime Began = Clock.UtcNow();
    int Stamp = -1;
    // Runs while a save gathers the records. It writes the last stamp, so a stamp that was not
    // renewed shows in the number after "sent:".
    Subscription Kingdom =
        Get<Repositories>().Enlist(SaveKey::KingdomData, [this] { Saves.Set(Stamp, "KingdomData"); });
    Journal Told;
    LogCapture Log;
};

TEST(Saving, IsShownOrSilentAndWaitsForTheEndOfAFight) {
    Playing game;
    game.Handler.Save(DataSaveHandler::Shown::Yes);
    EXPECT_EQ(game.Outcome(), "started sent:0 saved");

    game.Server.Replies["POST /savegame"] = {{R"({"success":false})"}};
    // Soon needs time to pass, so frames of zero seconds send nothing. The first failure of a
    // silent save is not told; the second try 3 seconds later, at 5 + 3 = 8, reports it.
    game.Handler.SilentSave(DataSaveHandler::When::Soon);
    EXPECT_EQ(game.Outcome(), "");
    game.Pass(5);
    EXPECT_EQ(game.Outcome(), "sent:5");
    game.Pass(3);
    EXPECT_EQ(game.Outcome(), "sent:8 failed");

    game.Handler.SetInFight(true);
    // Asked for at second 8, this save waits for the end of the fight and then carries the stamp
    // of that moment, 8 + 57 = 65.
    game.Handler.Save(DataSaveHandler::Shown::Yes);
    game.Pass(57);
    game.Handler.SetInFight(false);
    EXPECT_EQ(game.Outcome(), "sent:65 failed");
}

TEST(Saving, IsNoSuccessWhileARecordCannotBeRead) {
    Playing game;
    game.Saves.SetText("InventoryData", "{torn");
    GenericDataRepository<int, SaveKey::InventoryData> items(game.Get<Repositories>());
    // The repository could not read the torn text, so this 5 must not replace it. The container is
    // still sent with the text as it was, but the result counts as failed.
    items.Data() = 5;
    game.Handler.Save(DataSaveHandler::Shown::Yes);
    EXPECT_EQ(game.Outcome(), "started sent:0 failed");
    EXPECT_THAT(*game.Server.Sent.back().Body, HasSubstr("{torn"));
}

TEST(Saving, SendsNothingAndTellsThePlayerIfARecordCannotBeWritten) {
    Playing game;
    // An exception from one record stops the whole save, which is why "sent" never appears in this
    // test.
    const Subscription broken =
        game.Get<Repositories>().Enlist(SaveKey::InventoryData, [] { throw std::runtime_error("unwritable"); });
    game.Handler.Save(DataSaveHandler::Shown::Yes);
    EXPECT_EQ(game.Outcome(), "started failed");
    game.Handler.SilentSave(DataSaveHandler::When::Now);
    EXPECT_EQ(game.Outcome(), "");
    game.Pass(3);
    EXPECT_EQ(game.Outcome(), "failed");
    // An account switch saves first. If that fails, the callback runs and the player stays with
    // the old account.
    game.Get<AccountSwitch>().To({"ben", "735190"}, "token", [&] { game.Told.Write("stays"); });
    EXPECT_EQ(game.Outcome(), "failed stays");
}

TEST(Saving, LeavesRecordsAloneThatDependOnAnUnreadableOne) {
    Playing game;
    game.Saves.SetText("MilitaryCollectionData", "{torn");
    GenericDataRepository<int, SaveKey::MilitaryCollectionData> cards(game.Get<Repositories>());
    GenericDataRepository<int, SaveKey::MilitaryDeckData> deck(game.Get<Repositories>());
    GenericDataRepository<int, SaveKey::InventoryData> items(game.Get<Repositories>());
    cards.Data() = deck.Data() = items.Data() = 5;
    game.Handler.SilentSave(DataSaveHandler::When::Now);
    // The deck depends on the unreadable collection and is left out, while the inventory does not
    // and is written.
    EXPECT_EQ(game.Saves.GetText("MilitaryDeckData"), "");
    EXPECT_EQ(game.Saves.GetText("InventoryData"), "5");
    game.Pass(3);
    EXPECT_EQ(game.Outcome(), "sent:0 sent:3 failed");
}

TEST(Saving, AtAPauseIsDoneBeforeTheGameStandsStillAlsoWithAnOldToken) {
    Playing game;
    // Replaces the whole script, including the default reply to saves. The first save meets 401,
    // the log in brings a new token, and the repeated save and the date succeed.
    game.Server.Replies = {{"POST /savegame", {{"", 401}, {}}},
                           {"POST /user/login", {{R"({"success":true,"token":"t"})"}}}};
    game.Pass(10);
    game.Get<Application>().Pause(true);
    // No frame has run since Pause, so all four requests must have been made within that call. A
    // save still waiting for a frame would be missing here.
    EXPECT_EQ(game.Server.Asked(), "POST /savegame, POST /user/login, POST /savegame, POST /savegame");
    EXPECT_THAT(*game.Server.Sent[3].Body, HasSubstr(R"("SaveDate","saveGame":{"#content":)" +
                                                     ToJson((game.Began + TimeSpan::FromSeconds(10)).ToBinary())));
}

TEST(Saving, GivesOtherDevicesNoDateForWhatTheServerHasRefused) {
    Playing game;
    // A date sent after this refusal would announce progress that the server does not hold.
    game.Server.Replies["POST /savegame"] = {{R"({"success":false,"error":"newer"})", 409}};
    game.Get<Application>().Pause(true);
    EXPECT_EQ(game.Server.Asked(), "POST /savegame");
}

TEST(Saving, StaysOnTheDeviceWhileSavesAreHeld) {
    Playing game;
    // While held, a save is written only to the device, as the unsent save. The account switch
    // below cannot finish its save either, so it ends in "stays".
    game.Handler.Hold();
    game.Pass(10);
    game.Get<Application>().Pause(true);
    EXPECT_EQ(game.Server.Asked(), "");
    EXPECT_EQ(game.Get<UnsentSave>().Find().value().Data.at("KingdomData"), "10");
    game.Get<AccountSwitch>().To({"ben", "735190"}, "token", [&] { game.Told.Write("stays"); });
    game.Settle();
    EXPECT_EQ(game.Server.Asked(), "");
    EXPECT_THAT(game.Told.Read(), testing::EndsWith("stays"));
}

TEST(Saving, AtTheEndIsLeftOutOnlyByAHiddenGameThatHasNothingNew) {
    const struct {
        void (*Before)(Application&);
        Reply ToPauseSave;
        const char* Outcome;
    } cases[] = {
        {[](Application&) {}, {}, "sent:3600"},  // a restart ends the game
        {[](Application& game) { game.Close(); }, {}, "sent:0"},
        {[](Application& game) { game.Pause(true); }, {}, "sent:0"},
        {[](Application& game) { game.Pause(true); }, lost, "sent:0 sent:0"},
    };
    for (const auto& each : cases) {
        Playing game;
        game.Server.Replies["POST /savegame"] = {each.ToPauseSave};
        each.Before(game.Get<Application>());
        // Moves the clock without a frame, so only the closing can notice the hour. The untouched
        // game is stamped 3600, but the hidden one repeats its lost save with 0, since it earned
        // nothing while paused.
        game.World.Clock().Real += 3600;
        game.World.Root().Context().Close();
        EXPECT_EQ(game.Told.Read(), each.Outcome) << &each - cases;
    }
}

TEST(Resuming, RestartsOnlyWhenAnotherDeviceHasPlayedOn) {
    enum Last { Here, Elsewhere, Unknown };
    // A pause under 60 seconds is not checked. From 60 on, the device that saved last decides if
    // it is known, whatever the date. If it is unknown, the date decides: 61 seconds after the
    // pause began means a restart, 61 before it means playing on.
    const struct {
        double Pause;
        std::optional<double> Date;  // seconds from the beginning of the pause; empty: no date was saved
        Last SavedLast;
        std::string Outcome;
    } cases[] = {
        {59, 500, Elsewhere, ""},
        {60, 0, Here, "covered free sent:60"},
        {600, 0, Elsewhere, "covered free restart"},  // the other device is still playing, or has crashed
        {600, 60, Here, "covered free sent:600"},
        {600, 61, Unknown, "covered free restart"},
        {600, -61, Here, "covered free sent:600"},
        {600, -61, Elsewhere, "covered free restart"},
        {600, -61, Unknown, "covered free sent:600"},
        {600, 86400, Here, "covered free sent:600"},  // the date was written by a wrong clock
        {600, {}, Here, "covered free sent:600"},
        {600, {}, Elsewhere, "covered free restart"},
    };
    for (const auto& each : cases) {
        Playing game;
        const Reply containers[] = {savedBy(game.Get<DeviceIdHandler>().Id()), savedBy("tablet"), lost};
        // The first GET /savegame receives the date and later ones the container. SavedLast is
        // used as the index, so containers must keep the order of Last.
        game.Server.Replies["GET /savegame"] = {each.Date ? game.Date(*each.Date) : stored("null", "SaveDate"),
                                                containers[each.SavedLast]};
        game.Get<Application>().Pause(true);
        EXPECT_EQ(game.Outcome(), "sent:0");
        game.Resume(each.Pause);
        EXPECT_EQ(game.Outcome(), each.Outcome) << &each - cases;
        EXPECT_EQ(game.Handler.State() == SaveState::Overtaken, each.Outcome.ends_with("restart"));
    }
}

TEST(Saving, GivesWayToAnotherDeviceButNotDuringAFight) {
    Playing game;
    game.Server.Replies["POST /savegame"] = {{R"({"success":false,"error":"newer"})", 409}};
    game.Handler.SilentSave(DataSaveHandler::When::Now);
    // Set before the frames in which the refusal arrives, so the game learns during the fight that
    // it was overtaken. Afterwards it restarts without sending again.
    game.Handler.SetInFight(true);
    EXPECT_EQ(game.Outcome(), "sent:0");
    game.Handler.SetInFight(false);
    game.Handler.Save(DataSaveHandler::Shown::No);
    EXPECT_EQ(game.Outcome(), "restart");
}

TEST(Resuming, SavesNothingBeforeItKnowsAndAsksUntilItDoes) {
    Playing game;
    game.Get<Application>().Pause(true);
    // Without the server's time the game cannot judge the pause, so saves and the restart have to
    // wait. The "sent:0" below comes from the pause itself.
    game.Resume(600, lost);
    game.Handler.SilentSave(DataSaveHandler::When::Now);
    EXPECT_EQ(game.Outcome(), "sent:0");
    game.Handler.SilentSave(DataSaveHandler::When::Now);
    game.Get<LaterRestart>().RestartApp();
    EXPECT_EQ(game.Outcome(), "");
    game.Pass(4);
    EXPECT_EQ(game.Outcome(), "");

    // The answer is fixed at 600 + 4 = 604, and the save carries that time although 4 more seconds
    // pass. The restart asked for earlier follows only after this save.
    game.AnswerTime();
    game.Pass(4);
    EXPECT_EQ(game.Outcome(), "covered free sent:604 restart");
}

}
