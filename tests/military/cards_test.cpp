/*
 * Tests the card collection with its decks, slots, upgrades and conditions inside a test game. The
 * usual path is to set money, experience, levels or a saved text, to call a service, and to
 * compare what the game then holds. Tests of saving start another game from the save of the first.
 * The expected numbers belong to the game's default setting, except in the one test that asks for
 * the shipped balance.
 */
#include <gmock/gmock.h>

#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "foundation/config/config.hpp"
#include "journal.hpp"
#include "military/conditions/military_conditions.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/decks.hpp"
#include "military/services/setup.hpp"
#include "military/services/slot_upgrades.hpp"
#include "military/services/upgrade_manager.hpp"
#include "military/troops/upgrade_popup.hpp"
#include "military/troops/upgrade_previews.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/views/popups.hpp"
#include "shop/rewards.hpp"
#include "test_military.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using Row = MilitaryDeckData::Row;

namespace {

// Writes one digit for each slot in slot order, so "11000000" means that the first two of eight
// slots have level 1. It stays readable only while levels have a single digit.
std::string slotLevels(TestMilitary& game) {
    std::string levels;
    for (const UnitSlotData& slot : game.Collection.UnitSlotsData.UnitSlotDatas)
        levels += std::to_string(*slot.Level());
    return levels;
}

// The text becomes the stored collection, so the game has to read it in the way it reads a real
// save.
KingdomSetting withCollection(const std::string& json) { return {.Saved = {{"MilitaryCollectionData", json}}}; }

void setMoney(TestMilitary& game, TownData& town, double money) {
    game.Get<SoftCurrencyService>().Reset(town, {.Money = money});
}

}

TEST(Collection, ANewPlayerHasTheStartDeckAndOwnsOnlyTheFirstFourKinds) {
    TestMilitary game;
    // Compared with the configured deck and not with a fixed list, so a change of the start deck
    // does not break this line.
    EXPECT_THAT(game.Military.GetOffenseDeck().MandatoryCards,
                testing::ContainerEq(game.Rules.Numbers.unitCollectionDataConfig._attackerStartDeck));
    EXPECT_EQ(game.Get<MilitaryDecks>().DefenseDeckModel.MandatoryCards(), (Row{"SteamAxe", "SteamRifleman"}));
    EXPECT_EQ(slotLevels(game), "11000000");
    // One sign for each card in the order of Cards(), so the text checks which cards are owned and
    // not just how many.
    std::string owned;
    for (const MilitaryCardData* card : game.Military.Cards()) owned += *card->Unlocked ? '+' : '-';
    EXPECT_EQ(owned, "++++------");
    EXPECT_EQ(*game.Get<MilitaryData>().LastTimeOfflineFightsChecked, game.Clock.UtcNow());
}

TEST(Collection, CardsDeckAndSlotsSurviveARestart) {
    TestMilitary game;
    game.Card("Tank").Level = 4;
    game.Card("Tank").Unlocked = true;
    game.Get<MilitaryDecks>().OffenseDeckModel.AddMandatoryCard("Tank", 7);
    game.Diamonds = 200;
    game.Experience = 12.5;
    ASSERT_EQ(game.Get<SlotUpgradeService>().BuySingle(7), SlotPurchase::Bought);

    TestMilitary later({.Saved = game.Save()});
    EXPECT_EQ(later.Military.GetOffenseDeck().MandatoryCards.back(), "Tank");
    // The card's own level 4 and the one level of slot 7 add up to 5, so this fails if either of
    // them was not saved.
    EXPECT_EQ(later.Military.GetUnitCreationDataByIDAndSlotIndex("Tank", 7).Level, 5);
    EXPECT_TRUE(later.Military.IsCardUnlocked("Tank"));
    // The first single slot took 200 diamonds and the second costs 400, so the new game must still
    // know that one was bought.
    EXPECT_EQ(later.Get<SlotUpgradeService>().SingleCosts(6), 400);
    EXPECT_EQ(*later.Experience, 12.5);
}

TEST(Collection, TheLayoutWithoutSlotsKeepsItsCardsAndGainsWhatItLacks) {
    TestMilitary game(withCollection(R"({"$version":"MilitaryCollectionData_v1",
        "CardCollection":[{"CardID":"Flak","Level":3,"Unlocked":true}],
        "OffenseDeck":{"MandatoryCards":["Flak",null,"SteamAxe","SteamAxe","SteamAxe","SteamAxe","Flak","Flak"]}})"));
    EXPECT_EQ(game.Military.GetLevelByID("Flak"), 3);
    EXPECT_EQ(game.Military.Cards().size(), 10u);
    // Only Flak was stored. The cards that were lacking are added in their usual places, not
    // behind the stored one.
    EXPECT_EQ(game.Military.Cards()[1]->CardID, "SmallAxe");
    EXPECT_TRUE(game.Military.IsCardUnlocked("SmallAxe"));
    EXPECT_EQ(slotLevels(game), "11000000");
    EXPECT_EQ(game.Military.GetOffenseDeck().MandatoryCards[1], "SteamAxe");  // the empty position was removed
}

TEST(Collection, AShortDeckIsFilledWithinTheLimitOfEachKind) {
    // Traced with the limit of 2 set below: ["A","B"] lacks its third position and takes C from
    // the start deck. ["A","A","B"] would take A for its fourth position, but A has reached the
    // limit, so B is used a second time.
    const struct {
        const char* Stored;
        Row Start, Expected;
    } cases[] = {
        {R"(["A","B"])", {"A", "A", "C"}, {"A", "B", "C"}},
        {R"(["A","A","B"])", {"A", "A", "B", "A"}, {"A", "A", "B", "B"}},
        {R"(["A","A"])", {"A", "A", "A", "B"}, {"A", "A"}},  // the row has no other id to fill the position
    };
    for (const auto& [stored, start, expected] : cases) {
        KingdomSetting setting = withCollection(std::string(R"({"OffenseDeck":{"MandatoryCards":)") + stored + "}}");
        // The capture names the variable anew because structured bindings could not be captured
        // directly before C++20. It refers into the table of cases, which outlives the game.
        setting.Numbers = [&start = start](Config& config) {
            config.unitCollectionDataConfig._attackerStartDeck = start;
            config.unitCollectionDataConfig._maxAmoutOfOneUnitType = 2;
        };
        // The capture starts before the game does, so that a warning written while the deck is
        // loaded is caught.
        const LogCapture log;
        TestMilitary game(setting);
        EXPECT_EQ(game.Military.GetOffenseDeck().MandatoryCards, expected);
        // The warning must appear exactly when the deck stays shorter than the start deck, which
        // is the third case with 2 of 4 positions.
        EXPECT_EQ(log.Text().find("No unit ids left") != std::string::npos, expected.size() < start.size());

        // A repaired collection must still follow later changes into the save.
        game.Card("Tank").Level = 7;
        EXPECT_THAT(game.Save().at("MilitaryCollectionData"), HasSubstr(R"("Level":7)"));
    }
}

TEST(Collection, AnUnknownCardIsKeptAndUploadedWithoutLevels) {
    TestMilitary game(withCollection(R"({"CardCollection":[{"CardID":"Dragon","Level":2},{"CardID":"Flak","Level":3}],
        "OffenseDeck":{"MandatoryCards":["Flak","Ghost","Flak","a","b","c","d","e","Flak"],"FreeCards":["Tank"]}})"));
    EXPECT_FALSE(game.Military.IsKnown("Dragon"));
    EXPECT_EQ(game.Military.Cards().size(), 10u);
    // Ids that the rules do not know stay in the save, both as a card and as a position of the
    // deck.
    EXPECT_THAT(game.Save().at("MilitaryCollectionData"), testing::AllOf(HasSubstr("Dragon"), HasSubstr("Ghost")));

    const std::string upload = engine::StringSerializationAPI::Serialize(game.Military.CreateDefense());
    // Flak has level 3 and stands in the first slot, which adds 1, so it is sent with 4. Ghost is
    // unknown and gets 0, even though the second slot has a level too. The third slot has level 0,
    // so Flak stays at 3 there.
    EXPECT_THAT(upload, HasSubstr(R"([{"Id":"Flak","Level":4},{"Id":"Ghost","Level":0},{"Id":"Flak","Level":3},)"));
    // The ninth position has no slot, so it gets no bonus level.
    EXPECT_THAT(upload, HasSubstr(R"({"Id":"Flak","Level":3}])"));
    EXPECT_THAT(upload, HasSubstr(R"("$version":"OpponentDeckData_v1")"));
}

TEST(Defence, IsUploadedAtEveryClosingOnceMatchmakingIsUnlockedAlsoAfterAFailure) {
    TestMilitary game;
    // These conditions live in a design of their own, where matchmaking depends on nothing but the
    // Tank card. The test can therefore unlock it with a single assignment.
    engine::Design unlocks;
    shell::conditions::Register(unlocks);
    military::services::Register(unlocks);
    unlocks.Add(R"([{ "name": "HasTank", "UnitUnlockedCondition": { "_unitID": "Tank" } },
        { "name": "UnlockConditionTemplates",
          "UnlockConditionTemplates": { "Conditions": { "MatchmakingUnlocked": "HasTank" } } }])",
                "unlocks");
    ConditionsData conditions(unlocks, game.Base.Context());
    game.Design.Add(R"({ "name": "Screen", "MilitaryDeckBackendSaver": {} })", "screen");
    // The screen is made only to be destroyed, as closing it is what triggers the upload. Settle
    // has to come before the look at the server, so that the request has gone out by then.
    const auto uploadsOnClosing = [&] {
        engine::Template<engine::Node>{"Screen"}
            .Create(game.Base, UnlockConditionsTemplateRepository(conditions))
            .Destroy();
        game.Settle();
        return game.Server.Asked().find("PUT /user/updateGameData") != std::string::npos;
    };
    // The Tank is still locked, so closing the screen must send nothing.
    EXPECT_FALSE(uploadsOnClosing());

    const LogCapture log;
    game.Card("Tank").Unlocked = true;
    game.Get<MilitaryDecks>().OffenseDeckModel.AddMandatoryCard("Tank", 0);
    // The first upload is answered with status 500 and the second without an error, which shows
    // that a failure is logged and does not stop the next closing from uploading.
    game.Server.Replies["PUT /user/updateGameData"] = {{"", 500}, {}};
    EXPECT_TRUE(uploadsOnClosing());
    EXPECT_THAT(log.Text(), HasSubstr("Failed to save Defender Deck"));
    EXPECT_TRUE(uploadsOnClosing());
    EXPECT_THAT(game.Server.Sent.back().Body.value(), testing::AllOf(HasSubstr("Tank"), HasSubstr("#version")));
}

TEST(Deck, TellsOfEachRealChangeOfAPosition) {
    MilitaryDeckData deck;
    Journal changes;
    deck.OnDeckCardChanged.Add(
        [&](const std::string& id, DeckCardContext, int index) { changes.Write(std::to_string(index) + "=" + id); });
    deck.SetCard("A", DeckCardContext::Additional, 2);
    // The same id at the same position is no change, so the journal gets no second "2=A".
    deck.SetCard("A", DeckCardContext::Additional, 2);
    deck.SetCard("A", DeckCardContext::Additional, 3);
    deck.SetCard("B", DeckCardContext::Unset, 0);
    // Removing by id clears only the first match, here position 2, and leaves the A at position 3.
    // The two calls after it find nothing to remove, so they must not be reported.
    deck.RemoveCard(DeckCardContext::Additional, "A");
    deck.RemoveCard(DeckCardContext::Additional, "B");
    deck.RemoveCard(DeckCardContext::Mandatory, 1);
    EXPECT_EQ(changes.Read(), "2=A 3=A 0=B 2=");
    // B comes first, followed by the four additional positions. Filling position 3 made the row
    // long enough, and its gaps hold empty ids.
    EXPECT_THAT(deck.AllCards(), ElementsAre("B", "", "", "", "A"));
}

TEST(Deck, IsChangedThroughItsModel) {
    TestMilitary game;
    MilitaryDeckViewModel& deck = game.Get<MilitaryDecks>().OffenseDeckModel;
    EXPECT_EQ(deck.CountUnitsOfIDInMandatoryCards("SmallAxe"), 2);
    // The deck has two of these, and only the first is taken out. Its position becomes empty
    // instead of closing up, so the other cards keep their slots. Removing the Tank, which is not
    // in the deck, changes nothing.
    deck.RemoveMandatoryCard("SmallAxe");
    deck.RemoveMandatoryCard("Tank");
    EXPECT_EQ(deck.MandatoryCards().front(), "");
    EXPECT_TRUE(deck.DoesIdExistInMandatoryCards("SmallAxe") && !deck.DoesIdExistInMandatoryCards("Tank"));

    deck.AddFreeCard("Tank", 0);
    EXPECT_TRUE(deck.DoesIdExistInfreeCards("Tank"));
    deck.RemoveFreeCard("Tank");
    EXPECT_FALSE(deck.DoesIdExistInfreeCards("Tank"));

    int changes = 0;
    deck.OnUnlockedSlotsChanged.Add([&] { ++changes; });
    deck.SetUnlockedFreeCardSlots(3);
    // One more slot is available than the number that was set, so 3 gives 4.
    EXPECT_EQ(deck.AvailableFreeCardSlots(), 4);
    EXPECT_EQ(changes, 1);
}

TEST(Units, TheHighestValuesAreThoseOfTheTopLevel) {
    TestMilitary game;
    const auto& highest = game.Get<UnitMaxUpgradeValuesService>();
    // Eight levels of 12 % make a factor of 1.96, and 800 * 1.96 is the 1568 expected below.
    EXPECT_EQ(highest.MaxLevel, 8);
    EXPECT_FLOAT_EQ(highest.DmgTroops, 1568);  // the steam hammer's 800, plus 12 % for each level
    EXPECT_FLOAT_EQ(highest.DmgCastle, 888);
    EXPECT_FLOAT_EQ(highest.Healthpoints, 6664);
    EXPECT_EQ(highest.Range, 17);
    EXPECT_EQ(highest.Speed, 3);
}

TEST(BattleExperience, AFightPaysByOutcomeTimeAndLeague) {
    TestMilitary game;
    const auto& experience = game.Get<IBattleExperienceService>();
    // The arguments follow the order in the test's name: outcome, time, league. The three calls
    // differ in more than one of them, so a single failure does not tell which one has changed.
    EXPECT_DOUBLE_EQ(experience.CalculateExperience(true, 0.2f, 3), 1800);
    EXPECT_DOUBLE_EQ(experience.CalculateExperience(true, 1, 0), 3600);
    EXPECT_DOUBLE_EQ(experience.CalculateExperience(false, 0.5f, 1), 90);
}

TEST(BattleExperience, RewardsThatWaitedArriveOnce) {
    // The reward of 70 is claimed in a game that has only the shop's setup, so it has to wait in
    // the save. The military game takes it in and adds 5. One more restart must still give 75; a
    // reward paid out again would make it 145.
    TestShop before;
    before.Get<RewardService>().ClaimReward(RewardType::Experience, 70);
    TestMilitary game({.Saved = before.Save()});
    game.Get<RewardService>().ClaimReward(RewardType::Experience, 5);
    EXPECT_EQ(*TestMilitary({.Saved = game.Save()}).Experience, 75);
}

TEST(Upgrades, ALevelTakesBothPricesOrNothing) {
    TestMilitary game;
    auto& upgrades = game.Get<UpgradeManager>();
    const double money = upgrades.GetLevelUpGoldCost("SteamAxe");
    const double experience = upgrades.GetLevelUpExpCost("SteamAxe");
    // Each round is short by exactly 1, first in money and then in experience.
    for (const auto& [moneyMissing, experienceMissing] : {std::pair{1, 0}, {0, 1}}) {
        setMoney(game, game.First, money - moneyMissing);
        game.Experience = experience - experienceMissing;
        EXPECT_FALSE(upgrades.RequestLevelUp("SteamAxe"));
        // The sum still holds everything that was set, so a refused request has taken neither of
        // the two prices.
        EXPECT_EQ(upgrades.CurrentGoldAmount() + *game.Experience, money + experience - 1);
    }

    game.Experience = experience;
    // The price is spread over two towns, a quarter and three quarters, so it can be paid only if
    // the money of both towns counts.
    setMoney(game, game.First, money / 4);
    setMoney(game, game.Build("GrasSettingTown2"), money * 3 / 4);
    EXPECT_TRUE(upgrades.RequestLevelUp("SteamAxe"));
    EXPECT_EQ(game.Military.GetUnitCreationDataByID("SteamAxe").Level, 1);
    EXPECT_EQ(upgrades.CurrentGoldAmount() + *game.Experience, 0);
}

TEST(Upgrades, ACardIsUnlockedOnceAndRisesToItsTopLevel) {
    TestMilitary game;
    auto& upgrades = game.Get<UpgradeManager>();
    // Far more than any price here, so a refusal can only come from the lock or from the kingdom's
    // level.
    setMoney(game, game.First, 1e30);
    game.Experience = 1e9;
    // A locked card cannot be raised, however much money there is.
    EXPECT_FALSE(upgrades.RequestLevelUp("Balloon"));
    // One level below the 55 that this card needs.
    game.Kingdom.Level = 54;
    EXPECT_FALSE(upgrades.RequestUnlock("Balloon"));
    game.Kingdom.Level = 55;
    EXPECT_TRUE(upgrades.RequestUnlock("Balloon"));
    EXPECT_FALSE(upgrades.RequestUnlock("Balloon"));
    // The second request was refused, so the price of 1500 is taken just once.
    EXPECT_EQ(*game.Experience, 1e9 - 1500);

    // The limit of 100 ends the loop if the top level should ever fail to stop it.
    int levelUps = 0;
    while (levelUps < 100 && upgrades.RequestLevelUp("Balloon")) ++levelUps;
    EXPECT_EQ(levelUps, 8);
    // CanLevelUp still says yes at the top level, where RequestLevelUp has just refused. It cannot
    // be used to find out whether a card is finished.
    EXPECT_TRUE(upgrades.CanLevelUp("Balloon"));
}

TEST(Upgrades, ACardOnTheWheelHasItsArrowUntilItReachesItsTopLevel) {
    TestMilitary game({.More = [](engine::Container& context) {
        context.Single<PopupQueue>();
        context.Single<PopupHandler>();
    }});
    // The type is registered before the design that names it is added.
    game.Design.Register<SFL::MilitaryView::UpgradeCard>();
    game.AddDesign(R"([ { "name": "WheelCard", "UpgradeCard": { "_upgradePreview": "#Arrow" },
                          "children": [ { "name": "Arrow" } ] } ])",
                   "wheel");
    engine::Node& card = game.World.Make("WheelCard", game.Base);
    auto& upgrades = game.Get<UpgradeManager>();
    setMoney(game, game.First, 1e30);
    game.Experience = 1e9;
    // Init runs only once, so during the loop the arrow has to follow the upgrades by itself.
    card.Get<SFL::MilitaryView::UpgradeCard>()->Init("SteamAxe");
    // The arrow is checked before each purchase, so every level below the top is covered, and the
    // line after the loop sees the state that the last purchase left.
    while (upgrades.UpgradeAllowed("SteamAxe")) {
        ASSERT_TRUE(card.Find("Arrow")->IsSwitchedOn()) << game.Card("SteamAxe").Level;
        ASSERT_TRUE(upgrades.RequestLevelUp("SteamAxe"));
    }
    EXPECT_FALSE(card.Find("Arrow")->IsSwitchedOn());
}

TEST(Upgrades, AreLeftUntilTheLastCardIsAtItsTop) {
    TestMilitary game;
    const auto& upgrades = game.Get<UpgradeManager>();
    for (MilitaryCardData* card : game.Military.Cards()) {
        // All the cards before this one are finished, so this one and those behind it must be
        // enough for a yes.
        EXPECT_TRUE(upgrades.IsAnyCardBelowTop()) << card->CardID;
        card->Level = 8;
        // A card at level 8 that is still locked counts as below its top. For cards that are
        // already unlocked this line has nothing to check.
        EXPECT_TRUE(*card->Unlocked || upgrades.IsAnyCardBelowTop()) << card->CardID;
        card->Unlocked = true;
    }
    EXPECT_FALSE(upgrades.IsAnyCardBelowTop());

    // Here the two questions differ: a card at level 0 is raisable only while it is unlocked, so
    // locking the last one leaves nothing to raise.
    MilitaryCardData& last = *game.Military.Cards().back();
    last.Level = 0;
    EXPECT_TRUE(upgrades.IsAnyCardRaisable());
    last.Unlocked = false;
    EXPECT_FALSE(upgrades.IsAnyCardRaisable());
}

TEST(Upgrades, APriceCountsAsCoveredAlsoWhileTheKingdomMustStillGrow) {
    TestMilitary game;
    // Made once, before level, money and experience are set, so its answers must come from the
    // present state of the game and not from the time it was made.
    const SFL::MilitaryView::UpgradeViewModel next(game.Card("Balloon"), game.Military, game.Get<UpgradeManager>());
    game.Kingdom.Level = 54;
    EXPECT_FALSE(next.HasEnoughMoney() || next.HasEnoughExperience() || next.IsLevelReached());
    // Exactly the price, so the comparison has to accept an equal amount. Experience and level
    // must still say no, which shows that the three answers do not depend on each other.
    setMoney(game, game.First, next.Model().GoldCost);
    EXPECT_TRUE(next.HasEnoughMoney() && !next.HasEnoughExperience());
    game.Experience = next.Model().BattleExperienceCost;
    EXPECT_TRUE(next.HasEnoughExperience() && !next.IsLevelReached());
    game.Kingdom.Level = 55;
    EXPECT_TRUE(next.IsLevelReached());
}

TEST(Slots, GroupsAreSoldUntilNoSlotIsLeft) {
    TestMilitary game;
    auto& slots = game.Get<SlotUpgradeService>();
    // Both amounts are 1 below the price of the first group, which is 100 diamonds and 2000
    // experience. When both are missing, experience is the one reported.
    game.Diamonds = 99;
    game.Experience = 1999;
    EXPECT_EQ(slots.BuyGroup(), SlotPurchase::NotEnoughExperience);
    game.Experience = 20000;
    EXPECT_EQ(slots.BuyGroup(), SlotPurchase::NotEnoughDiamonds);

    game.Diamonds = 2000;
    // Each group raises two slots, from the front to the back.
    for (const char* levels : {"11110000", "11111100", "11111111"}) {
        EXPECT_EQ(slots.BuyGroup(), SlotPurchase::Bought);
        EXPECT_EQ(slotLevels(game), levels);
    }
    EXPECT_EQ(slots.BuyGroup(), SlotPurchase::NothingLeft);
    // Slot 3 was raised with the first group, so it cannot be bought singly any more.
    EXPECT_EQ(slots.BuySingle(3), SlotPurchase::NothingLeft);
    // The sums hold only the three groups that were sold, so the refused calls before and after
    // them took nothing.
    EXPECT_EQ(*game.Diamonds, 2000 - 100 - 200 - 400);
    EXPECT_EQ(*game.Experience, 20000 - 2000 - 4000 - 6000);
}

TEST(Slots, AGroupThatWasRaisedSinglyIsNotSoldAgain) {
    TestMilitary game;
    auto& slots = game.Get<SlotUpgradeService>();
    // Single slots cost 200, 400 and 800, and the last 200 pays for the group. The experience is
    // the price of the second group, since single slots take none.
    game.Diamonds = 200 + 400 + 800 + 200;
    game.Experience = 4000;
    for (const int slot : {2, 3, 4}) EXPECT_EQ(slots.BuySingle(slot), SlotPurchase::Bought);
    // Slots 2 and 3 were the whole first group, so it is skipped. Of the second group only slot 5
    // is left, and it is sold at the full price of the group.
    EXPECT_THAT(slots.NextGroup()->Slots, ElementsAre(5));
    EXPECT_EQ(slots.BuyGroup(), SlotPurchase::Bought);
    EXPECT_EQ(slotLevels(game), "11111100");
    // Nothing is left over, so neither the single slots nor the group took less than expected.
    EXPECT_EQ(*game.Diamonds + *game.Experience, 0);
}

TEST(Slots, OneNeverCostsMoreDiamondsThanTwoTogether) {
    TestMilitary game({.From = Balance::Shipped});
    auto& slots = game.Get<SlotUpgradeService>();
    game.Diamonds = 100'000;
    // Going from the last slot to the front leaves the early slots for the end, so the rising
    // single price is compared with a group that still holds them. There is a next group in each
    // round, because the slot about to be bought is still open.
    for (const int slot : {7, 6, 5, 4, 3, 2}) {
        EXPECT_LE(slots.SingleCosts(slot), slots.NextGroup()->Diamonds) << slot;
        EXPECT_EQ(slots.BuySingle(slot), SlotPurchase::Bought);
    }
}

TEST(MilitaryConditions, FollowDeckAndCards) {
    TestMilitary game;
    game.Design.Add(R"([
        { "name": "TankInSlot", "AttackerSlotFilledCondition": { "_slotIndex": 1, "_unitID": "Tank" } },
        { "name": "NoThirdDefender", "DefenderSlotFilledCondition": { "_slotIndex": 2, "_shouldBeFilled": false } },
        { "name": "TankAtTwo", "UnitLevelReachedCondition": { "_unitID": "Tank", "_levelToReach": 2 } },
        { "name": "TankLocked", "UnitUnlockedCondition": { "_unitID": "Tank", "_shouldBeUnlocked": false } }])",
                    "conditions");
    // One sign for each condition in the order of the list, so a failure shows which one is wrong.
    const auto holding = [&] {
        std::string all;
        for (const char* name : {"TankInSlot", "NoThirdDefender", "TankAtTwo", "TankLocked"})
            all += game.Get<ConditionsData>().At<Condition>(name).ConditionFulfilled() ? '+' : '-';
        return all;
    };
    auto& decks = game.Get<MilitaryDecks>();
    game.Card("Tank").Level = 1;
    decks.OffenseDeckModel.AddMandatoryCard("Tank", 0);
    // The Tank stands in slot 0 and not in 1, the third defender is missing, level 1 is below 2,
    // and the card is locked.
    EXPECT_EQ(holding(), "-+-+");

    decks.OffenseDeckModel.AddMandatoryCard("Tank", 1);
    decks.DefenseDeckModel.AddMandatoryCard("Tank", 2);
    game.Card("Tank").Level = 2;
    game.Card("Tank").Unlocked = true;
    // The changes above turn every condition around. The two that ask for an empty slot and a
    // locked card now fail, as their flags are set to false.
    EXPECT_EQ(holding(), "+-+-");
}
