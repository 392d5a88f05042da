// Tests of the modules that send requests to servers, and of the loosely typed JSON.
#include <gmock/gmock.h>

#include "backend/modules/abstract_backend_service.hpp"
#include "backend/modules/file_cache.hpp"
#include "backend/modules/json_tables.hpp"
#include "backend/modules/routed_client.hpp"
#include "backend/modules/setup.hpp"
#include "backend/text_forms.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/picture_files.hpp"
#include "foundation/quillop_config.hpp"
#include "journal.hpp"
#include "test_backend.hpp"

using namespace JsonWorkaround;
using Quillop::Modules::TextureCache;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

TEST(JsonTables, GettersForgiveWhatIsMissingOrDoesNotFit) {
    // The fourth element is a text that itself holds JSON. GetObject decodes it, which is how the
    // object further down is obtained.
    const auto result = Json::Decode(R"([1, "2.5", "yes", "{\"a\":7,\"b\":null}", true])");
    ASSERT_TRUE(result && result->ToArray() && !result->ToObject());
    const JsonArray& array = *result->ToArray();
    // Each row gives an index and the results of GetInt, GetDouble and GetBool. The text "2.5" is
    // read as the double 2.5 but as the int 0, and the last two indexes lie outside the array,
    // where these getters give 0 and false instead of throwing.
    const std::tuple<int, int, double, bool> cases[] = {{0, 1, 1, true}, {1, 0, 2.5, false}, {2, 0, 0, false},
                                                        {4, 0, 0, true}, {5, 0, 0, false},   {-1, 0, 0, false}};
    for (const auto& row : cases) {
        const int index = std::get<0>(row);
        EXPECT_EQ(std::tuple(index, array.GetInt(index), array.GetDouble(index), array.GetBool(index)), row);
    }
    EXPECT_FALSE(array.GetArray(3));
    EXPECT_THROW(array.GetObject(5), std::out_of_range);

    JsonObject object = array.GetObject(3).value();
    // The null and the missing member both count as 0, so the sum is 7 + 0 + 0.
    EXPECT_EQ(object.GetInt("a") + object.GetInt("b") + object.GetInt("c"), 7);
    EXPECT_FALSE(object.GetObject("c"));
    object.SetValue(Json::decode("[]"), "c");
    EXPECT_THROW(object.SetValue({}, "a"), std::invalid_argument);
    EXPECT_EQ(Json::Encode(object), R"({"a":7,"b":null,"c":[]})");
}

TEST(JsonTables, TablesAndSingleValuesAreStrict) {
    const JsonTable table(JsonObject(Json::decode(R"({"n":2.6,"t":"12","f":true,"z":null,"s":{"l":[1]}})").Parts));
    // Numbers are rounded, not cut off, so 2.6 becomes 3. The text "12", true and null become 12,
    // 1 and 0.
    EXPECT_EQ(std::tuple(table.ToInt("n"), table.ToInt("t"), table.ToInt("f"), table.ToInt("z")),
              std::tuple(3, 12, 1, 0));
    // The null and the number give empty texts here, so only the forms of the boolean and of the
    // text stand side by side.
    EXPECT_EQ(table.ToJson("f") + table.ToJson("z") + table.ToJson("n") + table.ToJson("t"), R"(true"12")");
    EXPECT_EQ(table.GetSubtable("s")->ToArray("l")->GetInt(0), 1);
    EXPECT_FALSE(table.GetSubtable("z"));
    EXPECT_THROW(table.GetSubtable("n"), ConversionError);
    EXPECT_THROW(table.ToDouble("s"), ConversionError);
    EXPECT_THROW(table.ToBoolean("t"), ConversionError);
    EXPECT_THROW(table.IsArray("missing"), std::out_of_range);

    EXPECT_FALSE(Json::Decode("\"a\"") || Json::Decode("{") || Json::DecodeString("1"));
    EXPECT_EQ(Json::DecodeString(Json::Encode("a\"")), "a\"");
    EXPECT_EQ(Json::DecodeDouble(Json::Encode(2.0)), 2);
    // A whole number is not taken for a double, so Encode has to write 2.0 in a form that
    // DecodeDouble accepts.
    EXPECT_THROW(Json::DecodeDouble("2"), ConversionError);
    EXPECT_THROW(Json::DecodeBool("1"), ConversionError);
}

template <class Answer>
concept HasText = requires(const Answer& answer) { ToText(answer); };
// A type without its own ToText could silently convert to its base and print only that part of the
// record. This is checked when the file is compiled, so no test has to run for it.
static_assert(HasText<SaveGameResponse> && !HasText<LoadValuesResponse>, "an answer must not get the text of its base");

TEST(TextForms, NestTheirRecordsAndHoldNoSecret) {
    FinishMatchResponse answer;
    // The last values of the challenger are score, league and rank in this order, while the text
    // puts League 1 and Rank 2 before Score 10.5.
    answer.match = {"m", {"a", "Ann", "7", 3, "{}", 10.5, 1, 2}, {}, {}, 1900000000000, 0, 4, -2};
    EXPECT_THAT(ToText(answer),
                StartsWith("Match - MatchID m - Challenger MatchUser - UserID a - UserName Ann - ImageURL 7 - Level 3 "
                           "- League 1 - Rank 2 - Score 10.5 - GameData {} - Opponent "));
    EXPECT_THAT(ToText(answer), HasSubstr("Winner  - TimeStart 1900000000000 - "));
    EXPECT_EQ(ToText(GetRankResponse()), "null");
    EXPECT_EQ(ToText(LoginResponse{{true}, "secret", 123456}), "LoginResponse");
    EXPECT_THAT(ToText(GetPinResponse{{true}, "123456"}), testing::Not(HasSubstr("123456")));
}

// Decodes every PNG and JPEG to one red pixel.
struct OnePixelDecoder : engine::PictureDecoder {
    // Judges by the first bytes alone, so "<html>" throws, which lets the cache test serve
    // something that is no picture.
    engine::Pixels Decode(const std::string& bytes) override {
        if (!bytes.starts_with("\x89PNG") && !bytes.starts_with("\xFF\xD8")) throw std::runtime_error("no picture");
        return {1, 1, {255, 0, 0, 255}};
    }
};

struct SlowService : AbstractBackendService {
    engine::Routine Initialize() override { co_await engine::Seconds(2); }
    DESCRIBE(SlowService, ())
};

class Modules : public testing::Test, public BareBackend {
protected:
    Modules()
        : BareBackend([](engine::Container& context) { context.Single<OnePixelDecoder, engine::PictureDecoder>(); }) {
        backend::modules::Register(Design);
        Design.Add(engine::ReadFile("design/development/routed_backend.json"), "routes");
    }
    // Each call makes a new cache on the same folder, so a later one knows only what an earlier
    // one has left on the device.
    TextureCache& openCache() {
        TextureCache& cache = World.Root().AddChild("Cache").Add<TextureCache>();
        cache.LoadCache("Faces");
        return cache;
    }
    std::string fileOf(const std::string& url) { return "Cache/Textures/Faces/" + TextureCache::GetUrlHash(url); }

    LogCapture log;
    Journal told;
    const engine::Files& files = Get<engine::Files>();
    const engine::Pixels red{1, 1, {255, 0, 0, 255}};
};

TEST_F(Modules, TheRoutedClientPostsAlongItsChainAndAlwaysAnswers) {
    Get<QuillopConfig>().apiKey = "key";
    auto& backend = *World.Make("RoutedBackend", World.Root()).Get<Pellwick::Backend>();
    // An answer that can be read goes to the first callback even when it reports an error, as with
    // "full". A bad status and a page that is no JSON both count as http failures, and status 0
    // stands for a lost connection.
    const std::pair<ScriptedHttp::Reply, std::string> cases[] = {{{}, "done"},
                                                                 {{R"({"success":false,"error":"full"})"}, "full"},
                                                                 {{"", 403}, "http"},
                                                                 {{"", 0}, "network"},
                                                                 {{"<html>"}, "http"}};
    for (const auto& [reply, outcome] : cases) {
        Server.Replies["POST /api/routed/config/setConfig"] = {reply};
        backend.SetConfig(
            7, "{}", [&](const Pellwick::Response& answer) { told.Write(answer.success ? "done" : answer.error); },
            [&](QuillopBackend::Failure kind) {
                told.Write(kind == QuillopBackend::Failure::HTTPError ? "http" : "network");
            });
        Settle();
        EXPECT_EQ(told.Read(), outcome);
    }
    EXPECT_EQ(Server.Sent.back().Body, R"({"version":7,"data":"{}"})");
    EXPECT_THAT(Server.Sent.back().Headers, testing::Contains(testing::Pair("apikey", "key")));

    auto& user = *backend.Owner().Find("UserRoutes")->Get<Pellwick::UserController>();
    Server.Replies["POST /api/routed/user/load"] = {{R"({"success":true,"data":"kingdom"})"}};
    user.Load([&](const Pellwick::LoadResponse& answer) { told.Write(answer.data); }, {});
    Settle();
    EXPECT_EQ(told.Read(), "kingdom");
    EXPECT_EQ(Server.Sent.back().Body, Format(R"({"userId":"{0}"})", QuillopConfig::UserID(Get<engine::DeviceInfo>())));
    EXPECT_THROW(user.Save({}, {}), std::logic_error);
}

TEST_F(Modules, TheCacheKeepsDownloadedPicturesAndNoErrorPages) {
    TextureCache& cache = openCache();
    cache.EventFileDownloaded.Add([&](const std::string& url, const engine::Pixels&) { told.Write(url.substr(9)); });
    const std::string png = engine::EncodePng(red);
    // The third address sends a sound picture with status 404 and the fourth a page without an
    // error status, so the cache has to check both the status and the content.
    const std::pair<std::string, ScriptedHttp::Reply> served[] = {
        {"/a.jpg", {png}}, {"/b.JPG", {png}}, {"/gone", {png, 404}}, {"/page", {"<html>"}}};
    for (const auto& [path, reply] : served) {
        Server.Replies["GET " + path] = {reply};
        cache.DownloadToCache("https://x" + path, "");
    }
    Settle();
    EXPECT_EQ(told.Read(), "/a.jpg /b.JPG");
    // The server sent a PNG, but the address decides the format on the device: .jpg is written as
    // JPEG, while .JPG in capitals is written as PNG.
    EXPECT_THAT(files.Read(fileOf("https://x/a.jpg")), StartsWith("\xFF\xD8"));
    EXPECT_THAT(files.Read(fileOf("https://x/b.JPG")), StartsWith("\x89PNG"));

    const TextureCache& later = openCache();
    EXPECT_EQ(later.TryGetCachedEntity("https://x/a.jpg").value().Bytes, red.Bytes);
    EXPECT_FALSE(later.HasCached("https://x/gone") || later.HasCached("https://x/page"));
}

TEST_F(Modules, TheCacheNoticesChangedAndLostFilesAndDropsExpiredOnes) {
    TextureCache& cache = openCache();
    cache.AddToCache("old", red, "2001-05-01T12:00:00");
    cache.AddToCache("new", red, "2999-05-01T12:00:00");
    cache.AddToCache("kept", "first", "");
    // The second content does not replace the first while its file is still there, as the hash
    // below shows.
    cache.AddToCache("kept", "second", "");
    cache.CleanUpCache();
    EXPECT_FALSE(files.Has(fileOf("old")));
    EXPECT_TRUE(cache.HasCached("new") && cache.HasCached("kept", cache.HashData("first")));
    // The file exists, but "first" cannot be decoded, so the cache has the entry and still gives
    // no picture.
    EXPECT_FALSE(cache.TryGetCachedEntity("kept"));

    files.Write(fileOf("kept"), "changed");
    EXPECT_FALSE(cache.HasCached("kept", cache.HashData("first")));
    files.Delete(fileOf("kept"));
    EXPECT_FALSE(cache.HasCached("kept"));
    // Now that the file is lost, the key is free again and the new content is taken.
    cache.AddToCache("kept", "third", "");
    EXPECT_TRUE(cache.HasCached("kept", cache.HashData("third")));
    cache.ClearCache();
    EXPECT_TRUE(std::filesystem::is_empty(files.PathOf(cache.PathToCache())));
}

TEST_F(Modules, NeitherTheNameOfACacheNorItsIndexLeadsOutOfItsFolder) {
    for (const char* name : {"", "..", "../..", "/tmp", "a/b"})
        EXPECT_THROW(openCache().LoadCache(name), std::invalid_argument) << name;
    files.Write("precious", "");
    // Cleaning up deletes the files of expired entries, and this entry names a file outside the
    // cache by its full path. That file must survive.
    files.Write("Cache/Textures/Faces/cache.json",
                Format(R"({"CachedFiles":[{"Obj":{"ExpireDate":"2001-05-01T12:00:00","PathToFile":"{0}"},"Key":"a"}]})",
                       files.PathOf("precious").string()));
    openCache().CleanUpCache();
    EXPECT_TRUE(files.Has("precious"));
    // An index that cannot be read gives an empty cache and a line in the log, not an exception.
    files.Write("Cache/Textures/Faces/cache.json", "torn");
    EXPECT_FALSE(openCache().HasCached("a"));
    EXPECT_THAT(log.Text(), HasSubstr("cannot be read"));
}

TEST_F(Modules, AServiceIsInitializedWhenItsRoutineHasEnded) {
    Design.Register<SlowService>();
    const SlowService& service = World.Root().AddChild("Service").Add<SlowService>();
    // Settle alone does not let the two seconds of the routine go by.
    Settle();
    EXPECT_FALSE(service.IsInitialized());
    Pass(2.5);
    EXPECT_TRUE(service.IsInitialized());
}

}
