/*
 * Tests the player's alias, the public profile sent to the server, the links to social networks
 * and the editor with its wheels. TestProfile adds these services to the test shop and answers
 * profile updates. Many tests save one game and build a second from that save, which shows what is
 * stored and not merely held in memory. Requests and timers move on when Play or Settle is called,
 * so the counts of sent profiles depend on the order of these calls.
 */
#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/records/preferences.hpp"
#include "engine/setup.hpp"
#include "engine/ui/sprites.hpp"
#include "profile/alias_editor.hpp"
#include "profile/public_profile.hpp"
#include "profile/setup.hpp"
#include "shell/texts/localizer.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/setup.hpp"
#include "shop/rewards.hpp"
#include "shop/test_shop.hpp"
#include "shop/unlocked_data.hpp"
#include "toolkit/lists/wheels.hpp"
#include "toolkit/pictures/setup.hpp"
#include "toolkit/setup.hpp"

using testing::HasSubstr;

namespace {

class TestProfile : public TestShop {
public:
    // The saved records, by name, are what the game starts from. Without them it is a new player's
    // game.
    explicit TestProfile(const std::map<std::string, std::string>& saved = {})
        : TestShop({.More = bind, .Saved = saved}) {
        Server.Replies["POST /user/update"] = {{}};
    }

    // Initialised after the base class, which has to be complete before Get can be used.
    PlayerAliasViewModel& Alias = Get<PlayerAliasViewModel>();

    // Counts attempts, including those that the server refused. An update without a body would
    // break the dereference, so each one is expected to have one.
    std::vector<std::string> SentProfiles() const {
        std::vector<std::string> bodies;
        for (const engine::HttpRequest& request : Server.Sent)
            if (request.Address.ends_with("/user/update")) bodies.push_back(*request.Body);
        return bodies;
    }

private:
    // Static, because it is handed to the base class before this object exists.
    static void bind(engine::Container& context) {
        shell::texts::Bind(context, "design/texts");
        toolkit::pictures::Bind(context);
        profile::Bind(context);
    }
};

TEST(TheAlias, TravelsAsIdsIsShownAsWordsAndIsSaved) {
    TestProfile game;
    EXPECT_EQ(game.Alias.PlayerName(), "You");
    game.Alias.SetNamePrefixId("account.wheel.names.2");
    game.Alias.SetNamePostfixId("account.wheel.surnames.7");
    game.Alias.SetWheelImage("portraits/portrait_03");
    // A picture chosen on the wheel has no key yet. The key appears after InitDefault, and the
    // second game finds it in the save.
    EXPECT_EQ(game.Alias.ImageKey(), "");
    game.Alias.InitDefault();

    // The ids are joined with a semicolon for the server and looked up in the texts for the
    // player: names.2 is Zara and surnames.7 is Bellows.
    TestProfile later(game.Save());
    EXPECT_EQ(later.Alias.PlayerName(), "Zara Bellows");
    EXPECT_EQ(later.Alias.BackendUserName(), "account.wheel.names.2;account.wheel.surnames.7");
    EXPECT_EQ(later.Alias.ImageKey(), "profil-kreis-3");
    EXPECT_EQ(later.Alias.Image().Sprite.Name, "portraits/portrait_03");

    std::map<std::string, std::string> byNumber = game.Save();
    std::string& record = byNumber.at("PlayerAlias");
    // The 7 characters are the word with its two quotes, so the record then holds the bare number
    // 1. Saves with the number instead of the name must stay readable. If the word were not in the
    // record, replace would throw and the test would not pass unnoticed.
    record.replace(record.find("\"Wheel\""), 7, "1");
    EXPECT_EQ(TestProfile(byNumber).Alias.AliasType(), AliasType::Wheel);
}

TEST(TheAlias, RemembersTheProfileOfTheChosenNetworkOnly) {
    TestProfile game;
    game.Get<SocialProfileFacebook>().Name = "Ada C.";
    game.Get<SocialProfileFacebook>().ImageURL = "/pictures/ada.png";
    game.Alias.SetAliasType(AliasType::Facebook);
    game.Alias.SetAliasType(AliasType::Wheel);

    // No Facebook profile is set in this game, so name and picture can only come from the save.
    // The relative picture address gets the server's address in front. Google was never chosen, so
    // nothing is known from there.
    TestProfile signedOut(game.Save());
    signedOut.Alias.SetAliasType(AliasType::Facebook);
    EXPECT_EQ(signedOut.Alias.BackendUserName(), "Ada C.");
    EXPECT_EQ(signedOut.Alias.Image().URL, "http://127.0.0.1:8470/pictures/ada.png");
    EXPECT_EQ(signedOut.Alias.NameFrom(AliasType::GooglePlus), "");
}

TEST(ABackendName, IsTranslatedOnlyIfItComesFromTheWheels) {
    TestProfile game;
    // Only a pair of exactly one first name id and one surname id is translated. A third, empty
    // part after a last semicolon or an id from other texts leaves the name as it was sent. An
    // empty name gets a substitute.
    const std::pair<std::string, std::string> cases[] = {
        {"", "Nameless ruler"},
        {"account.wheel.names.5;account.wheel.surnames.5", "Ada Copperfield"},
        {"account.wheel.names.5;account.wheel.surnames.5;", "account.wheel.names.5;account.wheel.surnames.5;"},
        {"account.wheel.names.5;menu.shop", "account.wheel.names.5;menu.shop"},
        {"Wild Ragna", "Wild Ragna"}};
    for (const auto& [sent, shown] : cases)
        EXPECT_EQ(SocialConnectsService::GetNameFromBackendName(sent, game.Get<Localizer>()), shown);
}

TEST(ThePublicProfile, FollowsTheAliasAtOnceAndTheLevelEveryThreeMinutes) {
    TestProfile game;
    game.Play(1);
    EXPECT_EQ(game.SentProfiles().size(), 0);
    game.Kingdom.Level = 2;
    game.Play(1);
    // Level 2 has just been reported, so level 3 has to wait: one profile in all.
    game.Kingdom.Level = 3;
    game.Play(100);
    EXPECT_EQ(game.SentProfiles().size(), 1);

    // Sends at once and also starts the three minutes anew. Otherwise level 4 would go out during
    // the next 179 seconds, since the first report is already 100 seconds old.
    game.Get<SocialProfileBackendUpdater>().UpdateToBackend();
    game.Kingdom.Level = 4;
    game.Play(179);
    EXPECT_EQ(game.SentProfiles().size(), 2);
    // 179 and 2 make 181 seconds, just past the 180.
    game.Play(2);
    ASSERT_EQ(game.SentProfiles().size(), 3);
    EXPECT_THAT(game.SentProfiles().back(), HasSubstr(R"("level":4)"));
}

TEST(ThePublicProfile, IsSentAgainUntilTheServerHasTakenIt) {
    std::map<std::string, std::string> saved;
    {
        TestProfile game;
        game.Server.Replies["POST /user/update"] = {{"no", 500}};
        game.Get<SocialProfileBackendUpdater>().UpdateToBackend();
        // Time for the first attempt and one repetition.
        game.Play(30);
        EXPECT_EQ(game.SentProfiles().size(), 2);
        saved = game.Save();
    }
    // The unsent update is part of the save. The new game sends it without being asked and, as
    // this server accepts it, only once.
    TestProfile later(saved);
    later.Play(60);
    EXPECT_EQ(later.SentProfiles().size(), 1);
}

TEST(ANetworkLink, IsNotedOnTheDeviceOnceTheServerHasAnswered) {
    TestProfile game;
    SocialConnectsService& connects = game.Get<SocialConnectsService>();
    const engine::Preferences& preferences = game.Get<engine::Preferences>();
    game.Server.Replies["POST /user/updateSocial"] = {{}};
    game.Server.Replies["POST /user/removeSocial"] = {{}};
    connects.ConnectUser(SocialKey::Google, "ada", {}, {});
    // The answer has not arrived yet. A link noted now would remain on the device even if the
    // server refused it.
    EXPECT_FALSE(preferences.Has("Google"));
    game.Settle();
    EXPECT_EQ(preferences.GetText("Google"), "ada");
    connects.DisconnectUser(SocialKey::Google, {}, {});
    game.Settle();
    EXPECT_FALSE(preferences.Has("Google"));
}

TEST(TheAliasEditor, MakesNoAliasByItselfAndOffersAPortraitOnceItIsWon) {
    TestProfile game;
    // The design below uses components by name, so their types have to be registered before it is
    // added.
    engine::Register(game.Design);
    toolkit::Register(game.Design);
    profile::Register(game.Design);
    // The smallest editor that works: three wheels made from the same strip, found by the # names.
    game.AddDesign(R"([
        { "name": "Entry", "Rect": { "width": 9, "height": 9 }, "Image": {}, "WheelItemImage": {} },
        { "name": "Strip", "Rect": {}, "Carousel": {}, "WheelControlImage": { "_carousel": "#Strip", "_itemPrefab": "Entry" } },
        { "name": "Editor", "AliasViewControl": {},
          "Wheel": { "WheelControlName": "#Names", "WheelControlSurname": "#Surnames", "WheelControlImage": "#Faces" },
          "children": [ { "name": "Names", "use": "Strip" }, { "name": "Surnames", "use": "Strip" },
                        { "name": "Faces", "use": "Strip" } ] } ])",
                   "editor");
    // The editor gets a container of its own for the things that belong to a screen.
    engine::Node& editor = game.World.Make("Editor", game.Base, [](engine::Container& context) {
        context.Single<engine::Screen>();
        context.Single<engine::PictureDecoder>();
        engine::Bind(context);
    });
    // One pass without any time, so that the wheels are filled before they are counted.
    game.Pass(0);
    const auto faces = [&] { return editor.Find("Faces")->Get<Carousel>()->Items().size(); };
    EXPECT_EQ(faces(), 12);
    // The player has touched the wheel, and it has stopped at the same text.
    editor.Get<Wheel>()->OnNameChanged(game.Alias.NamePrefixId());
    EXPECT_FALSE(game.Alias.HasAlias());
    // A different id is a real choice. It makes a full name, although only one of the wheels has
    // moved.
    editor.Get<Wheel>()->OnNameChanged("account.wheel.names.1");
    EXPECT_EQ(game.Alias.PlayerName(), "Otto Copperfield");

    editor.SetActive(false);
    RewardConfig reward;
    // The same portrait twice must count once: 13 faces, not 14, and a single entry in the save.
    reward.profileImageRewards = {"profil-kreis-21", "profil-kreis-21"};
    game.Get<RewardService>().ClaimReward(reward);
    // The wheel takes in the new portrait when the editor is shown again.
    editor.SetActive(true);
    EXPECT_EQ(faces(), 13);
    EXPECT_THAT(*TestProfile(game.Save()).Get<UnlockedDataRepository>().Data().UnlockedContent,
                testing::ElementsAre("profil-kreis-21"));
}

}
