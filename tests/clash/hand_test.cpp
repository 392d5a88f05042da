#include <gmock/gmock.h>

#include "clash/hand/cards.hpp"
#include "engine/core/application.hpp"
#include "test_fight.hpp"

namespace {

// A paused fight in which the player has 2 mana. The hand holds a small axe for 1 mana and a rifleman for 3.
class AHand : public testing::Test, public TestFight {
protected:
    AHand() {
        Begin();
        Seen<PauseFightSignal>()(true);
    }

    std::string hand() {
        std::string ids;
        for (const auto& card : Fight().Attacker.CardHand.GetCards()) ids += IdOf(card) + ' ';
        return ids;
    }
    int mana() { return Fight().Attacker.ManaPool.GetCurrentMana(); }
    engine::Node& cardIn(const std::string& slot) { return Scene->Find(slot)->GetActive<CardView>()->Owner(); }
    void block(GlobalBlockableID id) { Seen<BlockableService>().SetBlockable(id, true); }
    const UnitPlayedClashAction* played() { return Observer.ClashActions.Last<UnitPlayedClashAction>(); }
};

TEST_F(AHand, PlaysTheCardThatIsReleasedOverALane) {
    engine::Node& card = cardIn("Slot1");
    Press("Slot1");
    Hover("LeftLane");
    EXPECT_LT(glm::distance(glm::vec2(card.Position()), PixelOf("LeftLane")), 0.5f) << "in the same frame";
    EXPECT_TRUE(*Fight().Attacker.ManaPool.ManaCrystals()[1].CanUse());

    Release("RightLane");
    EXPECT_EQ(played(), nullptr) << "it is logged a frame later";
    Wait(0.4);
    ASSERT_NE(played(), nullptr);
    EXPECT_TRUE(played()->Successful);
    EXPECT_EQ(played()->LaneNumber, 2);
    EXPECT_EQ(Fight().State.Lanes[2].AttackerUnits().size(), 1);
    EXPECT_EQ(hand(), "SteamRifleman ");
    EXPECT_EQ(mana(), 1);
    EXPECT_EQ(glm::vec2(cardIn("Slot1").Position()), PixelOf("Slot1"));
    EXPECT_LT(glm::distance(PixelOf("NextCard"), PixelOf("Slot2")), 0.5f);
}

TEST_F(AHand, PlaysTheCardWhereItsFingerIsWhateverElsePointsAtTheGraveyard) {
    using Stage = engine::Touch::Stage;
    Hover("Graveyard");
    Touch(1, Stage::Began, "Graveyard");
    Touch(0, Stage::Began, "Slot1");
    Touch(0, Stage::Moved, "LeftLane");
    Touch(1, Stage::Ended, "Graveyard");
    Touch(1, Stage::Began, "Graveyard");
    Touch(0, Stage::Ended, "LeftLane");
    EXPECT_EQ(Fight().State.Lanes[0].AttackerUnits().size(), 1);
    EXPECT_EQ(mana(), 1);

    Wait(0.4);
    Touch(0, Stage::Began, "Slot1");
    Touch(0, Stage::Moved, "Graveyard");
    Hover("LeftLane");
    Touch(1, Stage::Ended, "LeftLane");
    Touch(0, Stage::Ended, "Graveyard");
    EXPECT_EQ(hand(), "");
    EXPECT_EQ(mana(), 2);
}

TEST_F(AHand, HasItsFourthCardBelowTheRightLaneInAWideWindow) {
    engine::Screen& screen = Seen<engine::Screen>();
    screen.Size = {1280, 720};
    screen.OnResized();
    Wait(0.1);
    const glm::vec2 above{PixelOf("Slot4").x, PixelOf("DropHeight").y};
    EXPECT_EQ(Seen<engine::Interface>().Under(above).at(0).Where->Name, "RightLane");
}

TEST_F(AHand, TakesBackWhatIsRefused) {
    struct Case {
        const char *Slot, *Place;
        bool IsLogged;
    };
    block(GlobalBlockableID::FightLane1);
    block(GlobalBlockableID::CardToMana);
    for (const auto& [slot, place, isLogged] : {Case{"Slot2", "MiddleLane", true},  // the card costs too much
                                                {"Slot1", "LeftLane", false},
                                                {"Slot1", "Graveyard", true},
                                                {"Slot1", "Gear5", false},  // a lane lies behind it
                                                {"Slot1", "TopBand", false}}) {
        const std::size_t entries = Observer.ClashActions.Entries().size();
        Drag(slot, place);
        EXPECT_EQ(hand(), "SmallAxe SteamRifleman ") << place;
        EXPECT_EQ(mana(), 2);
        EXPECT_EQ(glm::vec2(cardIn(slot).Position()), PixelOf(slot)) << place;
        EXPECT_EQ(Observer.ClashActions.Entries().size(), entries + isLogged) << place;
        EXPECT_FALSE(*Fight().Attacker.ManaPool.ManaCrystals()[2].CannotUse());
    }
}

TEST_F(AHand, KeepsTheCardOfABlockedSlot) {
    block(GlobalBlockableID::CardHandSlot1);
    Press("Slot1");
    EXPECT_FALSE(Seen<CardDragService>().IsDragging());
}

TEST_F(AHand, BuysCardsWhileItCanAndDiscardsThemForMana) {
    Tap("NextCard");
    EXPECT_EQ(hand(), "SmallAxe SteamRifleman ShieldCarrier ");
    EXPECT_EQ(On<engine::Label>("Price").Text, "2");
    Tap("NextCard");
    EXPECT_EQ(mana(), 1);
    EXPECT_EQ(Heard("mana_missing"), 1);

    Drag("Slot2", "Graveyard");
    EXPECT_EQ(hand(), "SmallAxe ShieldCarrier ");
    EXPECT_EQ(mana(), 2);
    block(GlobalBlockableID::ManaToCard);
    Tap("NextCard");
    EXPECT_EQ(mana(), 2);
}

TEST_F(AHand, EndsADragWithoutADropWhenTheCardIsDrainedOrTheFightIsOver) {
    const engine::Ref<engine::Node> drained = &cardIn("Slot1");
    Press("Slot1");
    Hover("MiddleLane");
    Fight().Attacker.CardHand.DestroyCard(Fight().Attacker.CardHand.GetCard(0));
    Release("MiddleLane");
    EXPECT_TRUE(drained) << "it is still seen leaving";
    Wait(1);
    EXPECT_FALSE(drained);
    EXPECT_TRUE(Observer.ClashActions.Entries().empty());

    Press("Slot2");
    Hover("Graveyard");
    Fight().Game.LooseGame();
    Release("Graveyard");
    Wait(0.4);
    EXPECT_EQ(hand(), "SteamRifleman ");
    EXPECT_EQ(glm::vec2(cardIn("Slot2").Position()), PixelOf("Slot2"));
}

TEST_F(AHand, HasGearsThatTurnWhileFilledAndStopAlsoInSlowFrames) {
    const auto turnOf = [&](const char* gear) { return Scene->Find(gear)->Find("Wheel")->Motion().Turn.z; };
    Wait(0.1);
    EXPECT_LT(turnOf("Gear1"), 0);
    EXPECT_NEAR(std::remainder(turnOf("Gear1") + turnOf("Gear2"), 33), 0, 1) << "in step, the other way round";
    EXPECT_EQ(turnOf("Gear3"), 0);

    Fight().Attacker.ManaPool.DepleteManaCrystals(1);
    for (int frame = 0; frame < 4; ++frame) Pass(0.21);
    EXPECT_EQ(turnOf("Gear2"), 0);
}

TEST(ManaWait, IsTheShareLeftOfTheLongerWait) {
    struct Case {
        int Cost, Available, Unlocked;
        float Share;
    };
    // Of the 2 seconds for a refill, 1 is left. Of the 8 seconds for a new crystal, 3 are left.
    for (const auto& [cost, available, unlocked, share] :
         {Case{2, 2, 2, 0}, {2, 1, 4, 1 / 4.f}, {4, 0, 4, 7 / 8.f}, {3, 2, 2, 5 / 9.f}, {4, 2, 2, 13 / 19.f}})
        EXPECT_FLOAT_EQ((ManaWait{available, unlocked, 1, 3, 2, 8}.ShareLeft(cost)), share) << cost << ' ' << available;
}

}
