#pragma once
#include <gmock/gmock.h>

#include "duel.hpp"
#include "journal.hpp"

using enum MovementType;
using enum UnitAllegiance;

// The values of a unit that is made up for one test.
struct Soldier {
    float Health = 100;
    int Movement = 2;
    float Damage = 10;
    int Cooldown = 0;
    int Reach = 1;
    MovementType Moves = Ground;
    AttackTypes Hits = {Ground};
    int Mana = 1;
    int Level = 0;
    std::string Id = "Soldier";
    float AttackTime = 0;
    std::vector<AttackEffectTiming> Effects = {{}};
};

// Tests a battle that uses the frozen configuration. A test fails if it leaves an error in the log.
class BattleTest : public testing::Test {
protected:
    ~BattleTest() override { EXPECT_EQ(NewLog(), ""); }

    Card CardOf(const Soldier& soldier) {
        UnitData& kind = _kinds.emplace_back();
        kind.Id = soldier.Id;
        kind.AttackTime = soldier.AttackTime;
        kind.AttackEffects = soldier.Effects;
        const UnitCreationData values = {.Level = soldier.Level,
                                         .Manacost = soldier.Mana,
                                         .MaxHitpoints = soldier.Health,
                                         .Movement = soldier.Movement,
                                         .UnitDamage = soldier.Damage,
                                         .CastleDamage = soldier.Damage,
                                         .AttackCooldown = soldier.Cooldown,
                                         .Reach = soldier.Reach,
                                         .MovementType = soldier.Moves,
                                         .AttackTypes = soldier.Hits,
                                         .DrainDamage = _numbers.clashConfigs._defaultDrainDamage};
        return std::make_shared<UnitTemplate>(UnitTemplate{&kind, values});
    }

    // Creates one card for each letter, with the letter as its id.
    Cards Lettered(std::string_view ids) {
        Cards cards;
        for (const char id : ids) cards.push_back(CardOf({.Id = {id}}));
        return cards;
    }

    static std::string Letters(const auto& cards) {
        std::string ids;
        for (const Card& card : cards) ids += card ? IdOf(card) : "-";
        return ids;
    }

    Battle& Fight() { return _arena.Fight ? *_arena.Fight : _arena.Open(); }

    Unit& Put(UnitAllegiance side, int field, const Soldier& soldier = {}, int lane = 0) {
        Unit& unit = Fight().State.Lanes[lane].SpawnUnit(CardOf(soldier), side);
        unit.CurrentField = field;
        unit.TargetField = field;
        return unit;
    }

    void Turns(int count) {
        for (int turn = 0; turn < count; ++turn) _arena.PlayTurn();
    }

    void Pass(float seconds) {
        for (int step = 0; step < std::lround(seconds / StepSeconds); ++step) Fight().Step(StepSeconds);
    }

    std::string NewLog() {
        const std::string all = _log.Text();
        return all.substr(std::exchange(_logRead, all.size()));
    }

    LogCapture _log;
    std::size_t _logRead = 0;
    BattleData _data;
    Config& _numbers = _data.Config.Numbers;
    std::deque<UnitData> _kinds;
    Journal _journal;
    Arena _arena{_data.Config};
    GlobalFightParameters& _parameters = _arena.Parameters;
};
