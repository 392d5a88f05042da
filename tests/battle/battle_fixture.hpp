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
    ~BattleTest() override;

    Card CardOf(const Soldier& soldier);
    Cards Lettered(std::string_view ids);  // one card for each letter, with the letter as its id
    static std::string Letters(const auto& cards) {
        std::string ids;
        for (const Card& card : cards) ids += card ? IdOf(card) : "-";
        return ids;
    }

    Battle& Fight() { return _arena.Fight ? *_arena.Fight : _arena.Open(); }
    Unit& Put(UnitAllegiance side, int field, const Soldier& soldier = {}, int lane = 0);
    void Turns(int count);
    void Pass(float seconds);
    std::string NewLog();  // what was logged since the last call

    LogCapture _log;
    std::size_t _logRead = 0;
    BattleData _data;
    Config& _numbers = _data.Config.Numbers;
    std::deque<UnitData> _kinds;
    Journal _journal;
    Arena _arena{_data.Config};
    GlobalFightParameters& _parameters = _arena.Parameters;
};
