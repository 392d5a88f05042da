#include "backend/save/deeds.hpp"

#include <gmock/gmock.h>

#include <regex>

#include "backend/endpoints/season_backend.hpp"
#include "backend/save/setup.hpp"
#include "engine/records/record_members.hpp"
#include "test_backend.hpp"

using testing::HasSubstr;

namespace {

struct Gift {
    static constexpr auto Kind = "Gift";
    int Bricks = 0;
    DESCRIBE(Gift, (Bricks))
};

class GiftService : public engine::Object {
public:
    GiftService(DeedService& deeds, SeasonBackend& backend) : _deeds(deeds), _backend(backend) {
        deeds.Register(*this, &GiftService::send);
    }

    int Given = 0;

private:
    engine::Routine send(Deed<Gift> gift) {
        const auto saving = _deeds.Save(gift);
        co_await saving;
        const auto request = _backend.AddScore(1, gift.Bricks, gift.Id);
        co_await request;
        if (request->Failure) co_return;
        Given += gift.Bricks;
        _deeds.Finish(gift.Id);
    }

    DeedService& _deeds;
    SeasonBackend& _backend;
};

struct Giver : TestBackend {
    explicit Giver(const LocalData& saved = {})
        : TestBackend([&](engine::Container& context) {
              context.Get<RemoteSaveLoadService>().Initialize(saved);
              backend::save::Bind(context);
              context.Single<GiftService>();
          }) {
        Get<GiftService>();
        Saves.OnSending.Add([this](const LocalData& data) { LastSave = data; });
    }
    ~Giver() { Get<DataSaveHandler>().GiveWay(); }  // saves nothing more

    std::vector<std::string> GiftIds() {  // the ids with which gifts were sent
        std::vector<std::string> ids;
        for (const engine::HttpRequest& request : Server.Sent)
            if (request.Address.ends_with("/user/addSeasonScore"))
                for (const auto& [name, value] : request.Headers)
                    if (name == "Idempotency-Key") ids.push_back(value);
        return ids;
    }

    LocalData LastSave;
};

constexpr auto addScore = "POST /user/addSeasonScore";

}

TEST(ADeed, IsSavedBeforeItIsSentAndCarriedOutAtEveryStartUntilItIsAnswered) {
    LocalData saved;
    std::string id;
    {
        Giver game;
        game.Get<DeedService>().Begin(Gift{5});
        EXPECT_TRUE(game.Get<DeedService>().IsUnderway<Gift>());
        game.Settle();
        EXPECT_EQ(game.Server.Asked(), "POST /savegame, POST /user/addSeasonScore");
        id = game.GiftIds().at(0);
        saved = game.LastSave;
    }
    {
        Giver game(saved);
        game.Server.Replies[addScore] = {{"no", 500}, {}};
        game.Settle();
        EXPECT_EQ(game.Get<GiftService>().Given, 0);
        game.Pass(DeedService::RetrySeconds);
        game.Settle();
        EXPECT_EQ(game.Get<GiftService>().Given, 5);
        EXPECT_THAT(game.GiftIds(), testing::ElementsAre(id, id));
        saved = game.LastSave;
    }
    Giver game(saved);
    game.Pass(DeedService::RetrySeconds);
    game.Settle();
    EXPECT_FALSE(game.Get<DeedService>().IsUnderway<Gift>());
    EXPECT_THAT(game.GiftIds(), testing::IsEmpty());
}

TEST(ADeed, IsKeptButNotUnderwayWhileItsDetailsCannotBeRead) {
    LocalData saved;
    {
        Giver game;
        game.Get<DeedService>().Begin(Gift{5});
        game.Settle();
        saved = game.LastSave;
    }
    std::string& notes = saved.Data["DeedsData"];
    notes = std::regex_replace(notes, std::regex(R"(Bricks\\":5)"), R"(Bricks\":\"many\")");
    Giver game(saved);
    game.Settle();
    EXPECT_FALSE(game.Get<DeedService>().IsUnderway<Gift>());
    game.Get<DataSaveHandler>().Save(DataSaveHandler::Shown::No);
    EXPECT_THAT(game.LastSave.Data["DeedsData"], HasSubstr("many"));
}

TEST(ADeed, IsAlsoSavedDuringAFight) {
    Giver game;
    game.Get<DataSaveHandler>().SetInFight(true);
    game.Get<DeedService>().Begin(Gift{5});
    game.Settle();
    EXPECT_THAT(game.LastSave.Data["DeedsData"], HasSubstr("Bricks"));
    EXPECT_THAT(game.Server.Asked(), testing::StartsWith("POST /savegame"));
}
