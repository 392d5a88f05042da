/*
 * Checks the parts that make up the two sides of a fight: countdowns, mana crystals, decks, the
 * hand, fast draws, and the health of castle and camp. The helpers set the parameters first and
 * then open a new battle, which is built from them. Crystals and cards are turned into strings
 * with one letter for each, so that one comparison covers a whole row.
 */
#include "battle_fixture.hpp"
#include "foundation/config/config.hpp"

using namespace testing;

class Sides : public BattleTest {
protected:
    ManaPoolViewModel& PoolWith(int mana, int unlocked) {
        _parameters.DefenderStartMana = mana;
        _parameters.DefenderManaUnlocked = unlocked;
        return _arena.Open().Defender.ManaPool;
    }

    // Shows each crystal as a letter: F filled, f filling, e empty, . locked.
    static std::string Crystals(const ManaPoolViewModel& pool) {
        std::string states;
        // The state's number picks the letter: 1 is locked, 2 empty, 3 filled and 4 filling, while
        // 0 shows as a question mark. The text must follow the order of the enum's values.
        for (const ManaGearModel& crystal : pool.ManaCrystals()) states += "?.eFf"[int(crystal.State())];
        return states;
    }

    CardHandViewModel& HandDealing(std::string_view letters, int startCards) {
        _numbers.clashCardHandConfigs._startCards = startCards;
        _parameters.PlayerDrawType = DrawType::RIGGED;
        _arena.Attacker.AttackingDeck = Lettered(letters);
        return _arena.Open().Attacker.CardHand;
    }
};

TEST_F(Sides, ACountdownDropsItsOvershootAndCanBeStoppedAtItsExpiry) {
    Countdown timer(2);
    timer.TimerUpdated.Add(
        [&](TimerUpdateEventArgs update) { _journal.Write(std::to_string(int(update.RemainingTime))); });
    timer.TimerFinished.Add([&] { _journal.Write("finished"); });
    timer.Restart();
    // Taking 5 from 2 seconds reports -3. The countdown then begins again at 2, not at -1, so the
    // overshoot is lost, and the end is reported after that. The push below stops at 0 and does
    // not finish the countdown.
    timer.Tick(5);
    EXPECT_EQ(_journal.Read(), "2 -3 2 finished");
    timer.PushSeconds(5);
    EXPECT_EQ(_journal.Read(), "0");
    timer.TimerUpdated.Add([&](TimerUpdateEventArgs update) {
        if (update.RemainingTime <= 0) timer.Stop();
    });
    // The new listener stops the timer while it reports -1, so no "finished" follows, and the tick
    // of 9 seconds adds nothing.
    timer.Tick(1);
    timer.Tick(9);
    EXPECT_EQ(_journal.Read(), "-1 2");
}

TEST_F(Sides, TheAITimerUsesADrawnLengthOneIntervalLate) {
    engine::RandomGenerator random(1);
    AITimer timer(_data.Config, random);
    timer.Restart();
    // A long tick ends just one interval, as the overshoot is dropped. The first expiry is
    // followed by 0.3 seconds, and the later ones by drawn lengths from 2.625 to 3.375.
    timer.Tick(9);
    EXPECT_EQ(timer.GetTime(), 0.3f);
    for (int turn = 0; turn < 50; ++turn) {
        timer.Tick(9);
        EXPECT_NEAR(timer.GetTime(), 3, 0.375);
    }
}

TEST_F(Sides, CrystalsRefillEveryTwoSecondsAndUnlockEveryEight) {
    const ManaPoolViewModel& pool = PoolWith(0, 2);
    Fight().Start();
    // The seconds add up to 1, 2.1, 7.1, 8.1 and 68.1. The first two crystals are full at 2 and 4,
    // the third is unlocked at 8 and the tenth at 64, two seconds before it is full. Then nothing
    // is left to refill or unlock, so both timers stop.
    const std::pair<float, const char*> steps[] = {
        {1, "fe........"}, {1.1f, "Ff........"}, {5, "FF........"}, {1, "FFf......."}, {60, "FFFFFFFFFF"}};
    for (const auto& [seconds, crystals] : steps) {
        Pass(seconds);
        EXPECT_EQ(Crystals(pool), crystals);
    }
    EXPECT_FALSE(Fight().Defender.ManaUnlockTimer.IsRunning());
    EXPECT_FALSE(Fight().Defender.ManaRegenerationTimer.IsRunning());
}

TEST_F(Sides, APartialRefillMovesToTheLowestEmptyCrystal) {
    ManaPoolViewModel& pool = PoolWith(5, 7);
    Fight().Start();
    Pass(1);
    // The sixth crystal is half full, but cannot pay yet, so a price of 6 is refused and takes
    // nothing. Paying 3 moves the half to the third crystal, and one added mana moves it on to the
    // fourth.
    EXPECT_FALSE(pool.DepleteManaCrystals(6));
    EXPECT_TRUE(pool.DepleteManaCrystals(3));
    EXPECT_EQ(Crystals(pool), "FFfeeee...");
    pool.AddOneMana();
    EXPECT_EQ(Crystals(pool), "FFFfeee...");
    EXPECT_NEAR(pool.ManaCrystals()[3].RegenerationProgress(), 0.5, 0.01);
    for (int added = 0; added < 9; ++added) pool.AddOneMana();
    EXPECT_EQ(pool.GetCurrentMana(), 7);

    pool.DrainCrystals(1);
    EXPECT_EQ(Crystals(pool), "FFFFFF....");
    pool.UnlockMana();
    EXPECT_EQ(Crystals(pool), "FFFFFFF...");  // the crystal was filled before it was locked, and still is
}

TEST_F(Sides, APriceMarksTheCrystalsThatItTakesOrLacks) {
    // A price that can be paid marks the highest filled crystals: 2 of 3 mana are the second and
    // third. Otherwise the lacking ones are marked: a price of 4 with 2 mana marks the third and
    // fourth, although just three are unlocked.
    const std::tuple<int, int, const char*> cases[] = {
        {3, 2, ".++......."}, {2, 2, "++........"}, {2, 4, "..--......"}, {2, 0, ".........."}};
    for (const auto& [mana, price, expected] : cases) {
        ManaPoolViewModel& pool = PoolWith(mana, 3);
        pool.HighlightManaCrystals(price);
        std::string marks;
        for (const ManaGearModel& crystal : pool.ManaCrystals())
            marks += crystal.CanUse() ? '+' : crystal.CannotUse() ? '-' : '.';
        EXPECT_EQ(marks, expected);
    }
}

TEST_F(Sides, AShuffleLeavesTheLastCardLastAndAReturnedCardBecomesIt) {
    const Cards cards = Lettered("ABCD");
    engine::RandomGenerator random(1);
    std::set<std::string> orders;
    for (int deal = 0; deal < 100; ++deal) orders.insert(Letters(OrderedCardDeckModel(cards, random).CardsInDeck()));
    EXPECT_THAT(orders, ElementsAre("ABCD", "ACBD", "BACD", "BCAD", "CABD", "CBAD"));

    OrderedCardDeckModel deck(cards, random);
    const Card drawn = deck.Draw();
    deck.PutBackInDeck(drawn);
    // The card is already back in the deck, so this second return is refused and the deck stays at
    // 4 cards.
    deck.PutBackInDeck(drawn);
    EXPECT_EQ(NewLog(), "error: This unit is not part of this deck or null!\n");
    EXPECT_EQ(deck.CardsInDeckAmount(), 4);
    EXPECT_EQ(deck.CardsInDeck().back(), drawn);
}

TEST_F(Sides, AScriptedDeckDealsInOrderAndALimitedOneTakesNothingBack) {
    // A goes back after the first draw. The open deck deals it again after B and C, while the
    // limited one has nothing left for the fourth draw.
    for (const auto& [isLimited, dealt] : {std::pair(false, "ABCA"), std::pair(true, "ABC-")}) {
        RiggedCardDeck deck(Lettered("ABC"), isLimited);
        Cards cards = {deck.Draw()};
        deck.PutBackInDeck(cards[0]);
        for (int more = 0; more < 3; ++more) cards.push_back(deck.Draw());
        EXPECT_EQ(Letters(cards), dealt);
    }
}

TEST_F(Sides, ARandomTableDrawsEachKindByItsShare) {
    engine::RandomGenerator random(1);
    RandomCardDeckModel table(Lettered("ABA"), random);
    int firstKind = 0;
    for (int draw = 0; draw < 3000; ++draw) firstKind += IdOf(table.Draw()) == "A";
    // Two of the three entries are A, so about 2000 of 3000 draws give it. The table counts its 2
    // kinds, which drawing does not use up.
    EXPECT_NEAR(firstKind, 2000, 80);
    EXPECT_EQ(table.CardsInDeckAmount(), 2);
}

TEST_F(Sides, AHandRepacksAndACardReturnsWhenItsUnitDies) {
    const CardHandViewModel& hand = HandDealing("ABCDEF", 4);
    ASSERT_TRUE(Fight().PlayCard(1, 2));
    EXPECT_EQ(Letters(*_arena.Observer.CardHand), "ACD--");
    Fight().Start();
    Pass(11);
    EXPECT_EQ(Letters(hand.GetCollection()), "ACDEF");
    // The card returns to the deck of its own side. The hand is full by then, so B stays there as
    // the next card.
    Fight().State.AllUnits().at(0)->DepleteHealth(100, nullptr);
    Pass(0.6f);
    EXPECT_EQ(IdOf(hand.Deck().Peek()), "B");
    EXPECT_EQ(Fight().Defender.CardHand.Deck().CardsInDeckAmount(), 0);
    EXPECT_EQ(_arena.Observer.ClashActions.Last()->LogMessage(),
              "Unit Died: B in Lane 2 (SFL.Communication.UnitDiedClashAction)");
}

TEST_F(Sides, ARepackClosesOneGap) {
    CardHandViewModel& hand = HandDealing("ABCD", 4);
    hand.CardSlots()[0].RemoveCard();
    hand.CardSlots()[1].RemoveCard();
    hand.ReorderCards();
    // The removals leave --CD-. One pass moves C to the front and D one slot forward, so a gap
    // remains between them.
    EXPECT_EQ(Letters(hand.GetCollection()), "C-D--");
}

TEST_F(Sides, FastDrawsGetDearerAndADiscardGivesMana) {
    _numbers.clashManaConfigs._startManacrystal = 10;
    _parameters.AttackerStartMana = 10;
    const CardHandViewModel& hand = HandDealing("ABCDEF", 0);
    AttackerViewModel& player = Fight().Attacker;
    // The prices 1, 2, 3 and 4 use up exactly the 10 mana, which ends the loop. The refused draw
    // leaves the price at 4.
    while (player.FastDraw.CanDraw()) {
        player.FastDraw.DrawCard();
        _journal.Write(std::to_string(_arena.Observer.ClashActions.Last<FastDrawClashAction>()->ManaCost));
    }
    EXPECT_EQ(_journal.Read(), "1 2 3 4");
    EXPECT_FALSE(player.FastDraw.DrawCard());
    EXPECT_EQ(NewLog(), "error: Failed to fast draw card\n");
    EXPECT_EQ(player.FastDraw.CurrentManaCosts(), 4);

    EXPECT_TRUE(Fight().DiscardCard(0));
    EXPECT_EQ(Letters(hand.GetCollection()), "BCD--");
    EXPECT_EQ(_arena.Observer.AvailableMana, 1);
    EXPECT_EQ(_arena.Observer.CardsInDeck, 3);
}

TEST_F(Sides, ADrawWithoutACardCostsNothing) {
    ManaPoolViewModel& pool = PoolWith(2, 2);
    engine::RandomGenerator random(1);
    // The hand is built directly, because a battle leaves null cards out of its decks.
    CardHandViewModel hand(std::make_unique<RiggedCardDeck>(Cards{nullptr}, false), Fight().RoundTimer,
                           _arena.Observer.ClashActions, _data.Config, random);
    EXPECT_FALSE(DrawCardService(_data.Config).DrawCard(pool, hand, 0));
    EXPECT_EQ(pool.GetCurrentMana(), 2);
}

TEST_F(Sides, TheFightsParametersShapeTheCastle) {
    _parameters.CastleHealthModifier = 1.5f;
    _parameters.CastleDamageModifier = 2;
    Fight().Defender.OnDefenderAttacked.Add([](DefenderAttackedEventArgs blow) { EXPECT_EQ(blow.Damage, 25); });
    Fight().Defender.DepleteHealth(25, nullptr);
    // The castle's 2000 health becomes 3000. The event reports the plain 25, but 2 * 25 = 50 is
    // taken. The override below wins over the modifier, which gives 700 and not 1050.
    EXPECT_EQ(Fight().Defender.Health(), 2950);
    _parameters.IsCastleHealthOverriden = true;
    _parameters.CastleMaxHealthOverride = 700;
    EXPECT_EQ(_arena.Open().Defender.MaxHealth(), 700);
}

TEST_F(Sides, InALessonAFatalBlowOnTheCampKillsItsAttacker) {
    _parameters.DefendersUnitsDieOnFatalCampBlow = true;
    const Unit& raider = Put(DEFENDER, 5, {.Damage = 1000});
    // The camp has 2000 health. One blow leaves 1000, and a second would take the rest, but the
    // raider ends up dead with the camp still at 1000.
    Turns(3);
    EXPECT_EQ(Fight().Attacker.Resources.Current(), 1000.f);
    EXPECT_TRUE(raider.IsKilled());
}
