#include "battle_fixture.hpp"

#include "foundation/config/clash_sections.hpp"
#include "foundation/config/section.hpp"

BattleTest::~BattleTest() { EXPECT_EQ(NewLog(), ""); }

Card BattleTest::CardOf(const Soldier& soldier) {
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
                                     .DrainDamage = Section<ClashConfigs>(_data.Config)._defaultDrainDamage};
    return std::make_shared<UnitTemplate>(UnitTemplate{&kind, values});
}

Cards BattleTest::Lettered(std::string_view ids) {
    Cards cards;
    for (const char id : ids) cards.push_back(CardOf({.Id = {id}}));
    return cards;
}

Unit& BattleTest::Put(UnitAllegiance side, int field, const Soldier& soldier, int lane) {
    Unit& unit = Fight().State.Lanes[lane].SpawnUnit(CardOf(soldier), side);
    unit.CurrentField = field;
    unit.TargetField = field;
    return unit;
}

void BattleTest::Turns(int count) {
    for (int turn = 0; turn < count; ++turn) _arena.PlayTurn();
}

void BattleTest::Pass(float seconds) {
    for (int step = 0; step < std::lround(seconds / StepSeconds); ++step) Fight().Step(StepSeconds);
}

std::string BattleTest::NewLog() {
    const std::string all = _log.Text();
    return all.substr(std::exchange(_logRead, all.size()));
}
