/*
 * Plays turns and blows of a battle and compares fields, health, targets and mana with worked
 * numbers. Put places a unit of one side in a field, Turns plays whole rounds, and Pass lets time
 * run for blows and marches. Attackers walk towards higher fields and defenders towards lower
 * ones. Tests that care about the order of events write words to _journal; reading it also empties
 * it, so one test can read it twice and get only what is new.
 */
#include "battle_fixture.hpp"
#include "foundation/config/config.hpp"

using namespace testing;
using Turn = BattleTest;

TEST_F(Turn, UnitsThatWalkTowardsEachOtherMeetInAFairPlace) {
    const Soldier harmless{.Hits = {}};
    const Soldier flyer{.Moves = Air, .Hits = {Air}};
    const Soldier bomber{.Moves = Air};
    // The attacker starts in field 10 and the defender Distance fields further on; Fields holds
    // where they stand after one turn. A unit usually walks two fields, so a distance of 3 is
    // split into 2 and 1 and both end in 12, while a distance of 5 leaves them in 12 and 13. With
    // a reach of 4 and a distance of 6 they stop three fields apart instead of sharing one. At a
    // distance of 14 the faster defender walks all its 6 fields and the attacker just 1.
    const struct {
        const char* Name;
        Soldier Attacker, Defender;
        int Distance;
        std::pair<int, int> Fields;
    } cases[] = {{"fighters share a field", {}, {}, 4, {12, 12}},
                 {"too far to meet", harmless, harmless, 5, {12, 13}},
                 {"the half goes to the attacker", harmless, harmless, 3, {12, 12}},
                 {"the faster walks further", {.Movement = 3}, {.Movement = 1}, 4, {13, 13}},
                 {"long reaches stop early", {.Movement = 4, .Reach = 4}, {.Movement = 4, .Reach = 4}, 6, {12, 15}},
                 {"the slower holds back for a long reach", {.Reach = 6}, {.Movement = 6, .Reach = 6}, 14, {11, 18}},
                 {"other layers pass each other", flyer, {}, 2, {12, 10}},
                 {"a bomber holds a walker back", {}, bomber, 2, {11, 11}},
                 {"nobody can walk", {.Movement = 0, .Hits = {}}, {.Movement = 0, .Hits = {}}, 1, {10, 11}}};
    for (const auto& each : cases) {
        // A new battle for each case keeps the units of the case before from blocking or
        // attracting these.
        _arena.Open();
        const Unit& attacker = Put(ATTACKER, 10, each.Attacker);
        const Unit& defender = Put(DEFENDER, 10 + each.Distance, each.Defender);
        Turns(1);
        EXPECT_EQ(std::pair(attacker.CurrentField, defender.CurrentField), each.Fields) << each.Name;
    }
}

TEST_F(Turn, ABomberWithALongCooldownHoldsNobodyBack) {
    const Unit& walker = Put(ATTACKER, 10);
    // The same bomber without a cooldown stops the walker in field 11, as in the cases above;
    // while it has to wait two turns, the walker takes both its fields and ends in 12.
    Put(DEFENDER, 12, {.Moves = Air}).CurrentCooldown = 2;
    Turns(1);
    EXPECT_EQ(walker.CurrentField, 12);
}

TEST_F(Turn, AMoveEndsWhereTheBuildingIsWithinReach) {
    // Side, field, reach and expected target, with a movement of 3. From 5 the building is still
    // far, so the attacker takes all three fields to 8. From 38 a reach of 2 lets it stop after
    // one field, in 39. Without any reach it goes on from 39 to 40, and with a reach of 60 the
    // defender does not move at all. No turn is played; the units are just asked for their target
    // field.
    const std::tuple<UnitAllegiance, int, int, int> cases[] = {
        {ATTACKER, 5, 2, 8}, {ATTACKER, 38, 2, 39}, {DEFENDER, 8, 3, 7}, {ATTACKER, 39, 0, 40}, {DEFENDER, 40, 60, 40}};
    for (const auto& [side, field, reach, target] : cases)
        EXPECT_EQ(Put(side, field, {.Movement = 3, .Reach = reach}).GetTargetField(), target) << field;
}

TEST_F(Turn, OnlyADefenderIsBlockedByAnEnemyInItsOwnField) {
    // Neither can hit the other, so fighting does not decide who stays: the attacker walks on to
    // 22 while the defender is held in 20.
    const Unit& attacker = Put(ATTACKER, 20, {.Hits = {}});
    const Unit& defender = Put(DEFENDER, 20, {.Hits = {}});
    Turns(1);
    EXPECT_EQ(attacker.CurrentField, 22);
    EXPECT_EQ(defender.CurrentField, 20);
}

TEST_F(Turn, TargetsAreTheNearestAheadThenTheWeakestOrTheMightiest) {
    const auto targetOf = [&](const Unit& unit) {
        return AttackUnitCommandRule::FindMostSuitableTarget(unit, Fight().State);
    };
    const Unit& archer = Put(ATTACKER, 37, {.Reach = 3});
    Put(DEFENDER, 36);                  // behind the archer
    Put(DEFENDER, 38, {.Moves = Air});  // the archer cannot hit air units
    Put(DEFENDER, 38, {.Health = 0});
    // None of the three defenders qualifies: one is behind, one flies and one has no health left.
    // The opposing player is then the target.
    EXPECT_EQ(targetOf(archer), &Fight().Defender);
    // Field 40 is exactly at the end of the archer's reach, 37 + 3.
    const Unit& far = Put(DEFENDER, 40, {.Health = 1});
    EXPECT_EQ(targetOf(archer), &far);
    const Unit& strong = Put(DEFENDER, 39, {.Health = 300, .Reach = 2});
    const Unit& weak = Put(DEFENDER, 39, {.Health = 50});
    Put(DEFENDER, 39, {.Health = 50});
    // Distance counts before health: the unit in field 40 has just 1 health, but those in 39 are
    // nearer. Among them 50 beats 300, and of two equals the one placed first is taken.
    EXPECT_EQ(targetOf(archer), &weak);

    Unit& giant = Put(ATTACKER, 37, {.Health = 500});
    // The giant is left with 1 of its 500 health beside an archer that is unhurt, so the choice
    // below cannot come from preferring the unit with more health left.
    giant.DepleteHealth(499, nullptr);
    EXPECT_EQ(targetOf(strong), &giant);
}

TEST_F(Turn, ACooldownIsWaitedOutUnlessTheTargetChanges) {
    Put(ATTACKER, 10, {.Cooldown = 2});
    // Both defenders stand equally near and cannot strike back. The attacker begins with the first
    // because it has less health.
    const Unit& first = Put(DEFENDER, 11, {.Health = 20, .Hits = {}});
    const Unit& second = Put(DEFENDER, 11, {.Hits = {}});
    for (int turn = 0; turn < 5; ++turn) {
        Turns(1);
        _journal.Write(std::to_string(int(first.Health())) + "/" + std::to_string(int(second.Health())));
    }
    // A blow takes 10. The first turn strikes, the next two are waited out, and the fourth kills
    // the first defender. The fifth turn strikes the second one at once, because a new target ends
    // the waiting.
    EXPECT_EQ(_journal.Read(), "10/100 10/100 10/100 0/100 0/90");
    EXPECT_TRUE(first.IsKilled());
}

TEST_F(Turn, ANewUnitTakesThePlaceThatWasFreedLast) {
    std::vector<Unit*> units;
    for (int count = 0; count < 3; ++count) units.push_back(&Put(ATTACKER, 5));
    // The places become free in the order 2, 0, 1 and are filled again from the last one
    // backwards. The new units get the IDs 3 to 6: 3 takes place 1, 4 takes place 0, 5 takes place
    // 2, and 6 finds nothing free and is appended. Read by place, that is 4 3 5 6.
    for (const int index : {2, 0, 1}) units[index]->Kill();
    for (int count = 0; count < 4; ++count) Put(ATTACKER, 5);
    for (const Unit* unit : Fight().State.AllUnits()) _journal.Write(std::to_string(unit->SpawnID));
    EXPECT_EQ(_journal.Read(), "4 3 5 6");
}

TEST_F(Turn, NeighboursOfOneLayerSpreadAcrossTheLane) {
    // Tells how far across the lane a unit would stand in field 10, whatever field it is in now.
    // Units keep 15 percent of the width free on both sides, so 0 and 1 are the ends of the 70
    // percent between: a unit at 0.36 of the width has a share of (0.36 - 0.15) / 0.7 = 0.3.
    const auto shareOf = [](const Unit& unit) {
        const auto& field = unit.GetLane().Fields()[10];
        const float across = unit.GetLane().GetTargetPositionForField(unit, 10).x;
        return ((across - field.Left) / (field.Right - field.Left) - 0.15f) / 0.7f;
    };
    const Unit& first = Put(ATTACKER, 10);
    Put(ATTACKER, 10, {.Moves = Air});
    Put(ATTACKER, 13);
    // Neither the air unit in the same field nor the walker three fields ahead counts as a
    // neighbour, so the unit stands in the middle.
    EXPECT_NEAR(shareOf(first), 0.5, 1e-4);
    // The new unit is placed before its share is worked out. Two fields away is near enough to
    // count, so the first unit has to move aside as well.
    EXPECT_NEAR(shareOf(Put(ATTACKER, 12)), 0.3, 1e-4);
    EXPECT_NEAR(shareOf(first), 0.7, 1e-4);
    for (int more = 0; more < 6; ++more) Put(ATTACKER, 10);
    // There are places for seven units side by side; the eighth unit starts over with the first place.
    EXPECT_NEAR(shareOf(first), 0, 1e-4);
}

TEST_F(Turn, AMarchIsSmoothAndNeverJumpsBackWhateverTheFrames) {
    Unit& unit = Fight().State.Lanes[0].SpawnUnit(CardOf({}), ATTACKER);
    // The observer is added before the start so that the first change is recorded too.
    unit.IsRunning.addObserver([&] { _journal.Write(unit.IsRunning ? "runs" : "stops"); });
    Fight().Start();
    Fight().Step(0.5f);
    // The fixed seed gives the same uneven frame lengths in each run, so a failure can be
    // repeated.
    engine::RandomGenerator random(3);
    while (unit.CurrentField < 30) {
        const float before = unit.Position.y;
        Fight().Step(random.Between(0.005f, 0.05f));
        ASSERT_GT(unit.Position.y, before);
        // A frame of at most 0.05 seconds must stay below a quarter of a field; a larger step
        // would be a visible jump, most likely where one turn hands over to the next.
        ASSERT_LT(unit.Position.y, before + unit.GetLane().FieldHeight() / 4);
    }
    // A single word means that the unit did not stop for a moment between two turns.
    EXPECT_EQ(_journal.Read(), "runs");
    _arena.Pause(true);
    Pass(1);
    EXPECT_EQ(_journal.Read(), "stops");
}

TEST_F(Turn, ACommandThatIsStillRunningIsFinishedByTheNextTurn) {
    const Unit& unit = Put(ATTACKER, 10);
    Fight().RoundTimer.Restart();
    // Only the round timer is ticked, so the walk gets no time of its own to finish. The second
    // tick has to complete it, or the unit would not stand in 12.
    Fight().RoundTimer.Tick(0.5f);
    Fight().RoundTimer.Tick(0.5f);
    EXPECT_EQ(unit.CurrentField, 12);
}

// Three attacks must take exactly three times the damage however many parts each is split into.
// Thirds, fifths and sevenths are rounded as floats, and a tiny rest would keep the victim alive,
// hence the exact comparison with 0.
TEST_F(Turn, DamageInPartsLeavesNoCrumb) {
    for (const std::size_t parts : {3, 5, 7})
        for (float damage = 100; damage < 140; ++damage) {
            _arena.Open();
            Put(ATTACKER, 10, {.Damage = damage, .Effects = std::vector<AttackEffectTiming>(parts)});
            const Unit& victim = Put(DEFENDER, 11, {.Health = 3 * damage, .Hits = {}});
            Turns(3);
            ASSERT_EQ(victim.Health(), 0) << damage << " in " << parts;
        }
}

TEST_F(Turn, ABlowLandsAfterItsWindUpItsDelayAndItsShareOfTheFlight) {
    // The victim is 3 of 6 fields of reach away, so the flight takes half of its 0.4 seconds. The
    // blow lands after 0.3 + 0.1 + 0.2 = 0.6 seconds. After 0.5 it is halfway through the flight,
    // after 0.58 nothing has happened yet, and after 0.62 the 10 damage is done.
    Unit& archer = Put(ATTACKER, 10, {.Reach = 6, .AttackTime = 0.3f, .Effects = {{0.1f, 0.4f, true}}});
    Unit& victim = Put(DEFENDER, 13);
    Fight().State.Blows.StartAttack(archer, victim);
    Pass(0.5f);
    EXPECT_NEAR(Fight().State.Blows.UnderWay().front().Progress(), 0.5, 0.01);
    Pass(0.08f);
    EXPECT_EQ(victim.Health(), 100);
    Pass(0.04f);
    EXPECT_EQ(victim.Health(), 90);
}

TEST_F(Turn, ABlowOutlivesItsAttackerButNotItsTarget) {
    // Who is killed, when, and which events follow. The wind-up takes 0.2 seconds: an attacker
    // killed after 0.1 sends nothing off, one killed after 0.3 has a blow under way that still
    // lands. If the target is killed then, the blow is lost.
    const std::tuple<UnitAllegiance, float, std::string> cases[] = {
        {ATTACKER, 0.1f, ""}, {ATTACKER, 0.3f, "left landed"}, {DEFENDER, 0.3f, "left lost"}};
    for (const auto& [killed, when, story] : cases) {
        Blows& blows = _arena.Open().State.Blows;
        blows.Left.Add([&](const Blow&) { _journal.Write("left"); });
        blows.Landed.Add([&](const Blow&) { _journal.Write("landed"); });
        blows.Lost.Add([&](const Blow&) { _journal.Write("lost"); });
        Unit& archer = Put(ATTACKER, 10, {.AttackTime = 0.2f, .Effects = {{0, 0.4f, true}}});
        Unit& victim = Put(DEFENDER, 11);
        blows.StartAttack(archer, victim);
        Pass(when);
        (killed == ATTACKER ? archer : victim).Kill();
        Pass(1);
        EXPECT_EQ(_journal.Read(), story);
    }
}

TEST_F(Turn, NoShippedUnitFreezesInFrontOfAnother) {
    const BattleData shipped(Balance::Shipped);
    // The shipped numbers and units replace the small test data before the first battle is opened
    // with them.
    _numbers = shipped.Config.Numbers;
    _data.Units.Units = shipped.Units.Units;
    for (const UnitData& attacker : _data.Units.Units)
        for (const UnitData& defender : _data.Units.Units)
            for (int headStart = 0; headStart < 6; ++headStart) {
                if (attacker.Id == "Flak" && defender.Id == "Flak") continue;  // neither can hit the other
                Lane& lane = _arena.Open().State.Lanes[0];
                Unit& first = lane.SpawnUnit(_data.CardOf(attacker.Id), ATTACKER);
                Unit& second = lane.SpawnUnit(_data.CardOf(defender.Id), DEFENDER);
                // The head start shifts the distance at which the two meet, since a pair may
                // freeze at one distance and fight at another.
                first.CurrentField += headStart;
                Turns(25);
                for (const auto& [unit, enemy] : {std::pair(&first, &second), std::pair(&second, &first)}) {
                    const bool couldHit = std::ranges::count(unit->Values.AttackTypes, enemy->Values.MovementType) > 0;
                    // A unit that dies from one blow may fall before it has had a turn to choose a
                    // target, so a missing LastTarget proves nothing for it.
                    const bool fallsAtOnce = enemy->Values.UnitDamage >= unit->MaxHealth();
                    EXPECT_TRUE(!couldHit || fallsAtOnce || unit->LastTarget)
                        << unit->Id() << " before " << enemy->Id();
                }
            }
}

TEST_F(Turn, DefendersOnTheDefenceLineWearOutAndSlowThePlayersMana) {
    Battle& battle = Fight();
    battle.UnitManager.AddRule(std::make_unique<DefendUnitCommandRule>(battle.State, _data.Config));
    battle.Malus.OnLaneMalusChanged.Add([&](int lane, bool) { _journal.Write("lane" + std::to_string(lane)); });
    battle.Malus.OnMalusChanged.Add([&](bool isActive) { _journal.Write(isActive ? "on" : "off"); });
    const Unit& guard = Put(DEFENDER, 20, {.Health = 1000}, 0);
    Put(DEFENDER, 20, {}, 1);
    // The third lane differs from the second by the attacker in field 5, and it is the one that
    // must not report a malus.
    Put(DEFENDER, 20, {}, 2);
    Put(ATTACKER, 5, {}, 2);
    Turns(5);
    EXPECT_EQ(_journal.Read(), "lane0 lane1 on");
    EXPECT_EQ(guard.CurrentField, 20);
    // The guard has no enemy in its lane; the 125 health are the price of five turns on the line.
    EXPECT_EQ(guard.Health(), 1000 - 100 - 25);
    // Restarting the timer makes the remaining time a whole interval, which shows how long one
    // takes under the malus.
    battle.Attacker.ManaRegenerationTimer.Restart();
    EXPECT_FLOAT_EQ(battle.Attacker.ManaPool.SecondsTillNextManaRegenerated(), 3.32f);
}

TEST_F(Turn, ADrainerTakesManaThreeTimesAndThenExplodes) {
    _numbers.clashManaConfigs._startManacrystal = 5;
    _parameters.AttackerStartMana = 5;
    _arena.Attacker.AttackingDeck = Lettered("ABC");
    Battle& battle = Fight();
    battle.UnitManager.AddRule(std::make_unique<DrainManaCommandRule>(battle.State, _data.Config));
    battle.UnitManager.AddRule(std::make_unique<DieAndDrainManaCommandRule>(battle.State, _data.Config));
    battle.UnitManager.AddRule(std::make_unique<DecrementDrainCooldownCommandRule>(battle.State, _data.Config));
    const Unit& drainer = Put(DEFENDER, 1);
    // Fifteen turns are enough for three drains, from 5 mana to 2. The drainer lives through the
    // last of them and explodes in the next turn, which also takes one of the five unlocked
    // crystals.
    Turns(15);
    EXPECT_EQ(battle.Attacker.ManaPool.GetCurrentMana(), 2);
    EXPECT_FALSE(drainer.IsKilled());
    Turns(1);
    EXPECT_TRUE(drainer.IsKilled());
    EXPECT_EQ(battle.Attacker.ManaPool.GetCurrentUnlockedMana(), 4);
    EXPECT_EQ(battle.Attacker.CardHand.CurrentCardsNumber(), 1);
    EXPECT_EQ(battle.Attacker.CardHand.Deck().CardsInDeckAmount(), 2);
}
