#pragma once
// The card battle: its arena, its hands of cards, and its scripted fights. Rates are per round.
#include "foundation/ordered_map.hpp"
#include "kinds.hpp"
#include "unit_drain.hpp"

struct ClashConfigs {
    float _gameTime = 120;  // seconds
    int _numberOfFields = 41;
    int _defenderSpwanOffset = 1;  // fields between the castle's end of the lane and the place where defenders appear
    int _attackerSpwanOffset = 5;
    float _defenseLinePosition = 0.5f;  // 0 at the castle, 1 at the camp
    float _defenseHealthDamage = 0.1f;  // share of the full health
    float _absoluteDefenseHealthDamage = 25;
    int _roundsTillDefenseHealthDamage = 4;
    float _turnTime = 0.5f;  // seconds of a round
    float _castleHealth = 2000;
    float _siegeCampHealth = 2000;
    UnitDrainConfig _defaultDrainDamage = {._drainDamage = {{1, 0, 0}}, ._explosionDamage = {{0, 1, 1}}};
    float _gameTimeDamageModifier = 0.1f;
    DESCRIBE(ClashConfigs,
             (_gameTime, _numberOfFields, _defenderSpwanOffset, _attackerSpwanOffset, _defenseLinePosition,
              _defenseHealthDamage, _absoluteDefenseHealthDamage, _roundsTillDefenseHealthDamage, _turnTime,
              _castleHealth, _siegeCampHealth, _defaultDrainDamage, _gameTimeDamageModifier))
};

struct ClashCardHandConfigs {
    int _startCards = 2;
    int _maxCards = 5;
    float _cardDrawRate = 0.15f;
    int _minCardDrawManacost = 1;  // mana for the first card that is drawn early; each further one costs more
    int _maxCardDrawManacost = 4;
    DESCRIBE(ClashCardHandConfigs, (_startCards, _maxCards, _cardDrawRate, _minCardDrawManacost, _maxCardDrawManacost))
};

struct ClashManaConfigs {
    int _startManacrystal = 2;
    int _startMana = 0;
    int _maxMana = 10;
    float _manaRegenerationRate = 0.25f;
    float _manaUnlockRate = 0.064f;
    float _manaRegenerationMalus = 0.33f;  // share of the regeneration time that each lane with a malus adds
    bool _enableManaRegenerationMalus = true;
    int _amountOfManaForGraveyardDrop = 0;
    DESCRIBE(ClashManaConfigs, (_startManacrystal, _startMana, _maxMana, _manaRegenerationRate, _manaUnlockRate,
                                _manaRegenerationMalus, _enableManaRegenerationMalus, _amountOfManaForGraveyardDrop))
};

// A scripted fight.
struct ClashRiggedFightConfig {
    DrawType AttackerDrawType = DrawType::RIGGED;
    DrawType DefenderDrawType = DrawType::NORMAL;
    OrderedMap<std::string, int> UnitLevelDefender = {{"SteamRifleman", 0}};
    std::vector<std::string> AttackerUnits = {"ShieldCarrier", "SteamRifleman", "ShieldCarrier", "ShieldCarrier",
                                              "SteamRifleman"};
    std::vector<std::string> DefenderUnits = {"SteamRifleman", "SteamAxe"};
    float CastleDamageModifier = 2;
    float CastleHealthModifier = 1;
    bool UsePlayerDeck = false;
    std::vector<int> BlockedDefenderLanes = {2};
    bool CanDiscardChests = false;
    bool CanConcedeFight = true;
    int DefenderManaUnlocked = 2;
    int DefenderStartMana = 1;
    bool DefendersUnitsDieOnFatalCampBlow = false;
    bool DefenderMayOnlyDrawPredefinedCards = false;
    bool UseAITurnSkip = true;
    bool UseAIRandomizers = true;
    int AttackerStartMana = 2;  // negative: the value of other fights
    DESCRIBE(ClashRiggedFightConfig,
             (AttackerDrawType, DefenderDrawType, UnitLevelDefender, AttackerUnits, DefenderUnits, CastleDamageModifier,
              CastleHealthModifier, UsePlayerDeck, BlockedDefenderLanes, CanDiscardChests, CanConcedeFight,
              DefenderManaUnlocked, DefenderStartMana, DefendersUnitsDieOnFatalCampBlow,
              DefenderMayOnlyDrawPredefinedCards, UseAITurnSkip, UseAIRandomizers, AttackerStartMana))
};

struct ClashRiggedFightsConfig {
    OrderedMap<RiggedFightType, ClashRiggedFightConfig> RiggedFights = {{RiggedFightType::TutorialFightAdvanced, {}},
                                                                        {RiggedFightType::TutorialFightBasics, {}}};
    DESCRIBE(ClashRiggedFightsConfig, (RiggedFights))
};
