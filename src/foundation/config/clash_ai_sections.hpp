#pragma once
// How the defending AI decides. It rates every option. Each rating has a weight, which varies at random within a range.
#include "engine/core/describe.hpp"

struct ClashAIPlayCardUtilityConfig {
    float Weight = 0.3f;
    float RandomWeightRange = 0;
    float AttackerLifeDodgeImpactFactor = 10;
    float AttackerLifePower = 1.6f;
    float DodgeImpactFactor = 0.9f;
    float DodgeUrgencyImpactFactor = 0.18f;
    float UrgendcyImpactFacor = 1;
    float BalanceImpactFacor = 1.5f;
    DESCRIBE(ClashAIPlayCardUtilityConfig,
             (Weight, RandomWeightRange, AttackerLifeDodgeImpactFactor, AttackerLifePower, DodgeImpactFactor,
              DodgeUrgencyImpactFactor, UrgendcyImpactFacor, BalanceImpactFacor))
};

struct ClashAIPlayNothingUtilityConfig {
    float Weight = 0.05f;
    float WeightRange = 0;
    DESCRIBE(ClashAIPlayNothingUtilityConfig, (Weight, WeightRange))
};

struct ClashAIAttackUtilityConfig {
    float Weight = 0;
    float WeightRange = 0;
    DESCRIBE(ClashAIAttackUtilityConfig, (Weight, WeightRange))
};

struct ClashAIPreserveCardUtilityConfig {
    float Weight = 1;
    float WeightRange = 0;
    float MissingManaImpactFactor = -0.5f;
    float CardsInHandFactorPowerBase = 0.93f;
    float MissingBalanceImpactFactor = 1;
    DESCRIBE(ClashAIPreserveCardUtilityConfig,
             (Weight, WeightRange, MissingManaImpactFactor, CardsInHandFactorPowerBase, MissingBalanceImpactFactor))
};

struct ClashAIConserveManaUtilityConfig {
    float Weight = 1;
    float WeightRange = 0;
    float MinimalCardImpact = 0;
    float MissingManaImpactFactor = 0.5f;
    float MissingCardsImpactFactor = -0.25f;
    DESCRIBE(ClashAIConserveManaUtilityConfig,
             (Weight, WeightRange, MinimalCardImpact, MissingManaImpactFactor, MissingCardsImpactFactor))
};

struct ClashAIDiscardCardUtilityConfig {
    float Weight = 0.1f;
    float WeightRange = 0;
    float CardAmountImpactFactor = 0.5f;
    int MinCardAmount = 2;
    float CardHandFullImpactFactor = 5;
    float CurrentManaImpactFactor = -0.5f;
    float ManaFullImpactFactor = -3;
    float ManaPerDiscardedCardImpactFactor = 0.5f;
    DESCRIBE(ClashAIDiscardCardUtilityConfig,
             (Weight, WeightRange, CardAmountImpactFactor, MinCardAmount, CardHandFullImpactFactor,
              CurrentManaImpactFactor, ManaFullImpactFactor, ManaPerDiscardedCardImpactFactor))
};

struct ClashAIDrawCardUtilityConfig {
    float Weight = 1;
    float WeightRange = 0;
    float CurrentManaImpactFactor = 0.5f;
    float HandCardsAmountImpactFactor = -1;
    float HandEmptyImpactFactor = 3;
    DESCRIBE(ClashAIDrawCardUtilityConfig,
             (Weight, WeightRange, CurrentManaImpactFactor, HandCardsAmountImpactFactor, HandEmptyImpactFactor))
};

struct ClashAIUseManaUtilityConfig {
    float Weight = 0.75f;
    float WeightRange = 0;
    DESCRIBE(ClashAIUseManaUtilityConfig, (Weight, WeightRange))
};

struct ClashAIConfigs {
    float Turntime = 3;  // seconds
    float ZeroCostStrength = 0.5f;
    float AverageStrengthGrowthPerLevel = 0.12f;
    float ValueOfDirectCounter = 1;
    float ValueOfSemiCounter = 0.8f;
    float MinUrgency = 0.5f;
    float SkipTurnProbability = 0.2f;
    float TurnTimerInaccuracy = 0.25f;
    int MaxAICommandsPerTurn = 5;
    float SecondsBetweenCommands = 0.3f;
    float CounterValueImpactOnUnitStrength = 0.66f;
    float MissingBalanceImpactOnUrgency = 0.5f;
    float CounterImpactOnUrgency = 1;
    float NoDefUnitInLaneImpactFactorOnUrgency = 1.5f;
    ClashAIPlayCardUtilityConfig ClashAIPlayCardUtilityConfig_;
    ClashAIPlayNothingUtilityConfig ClashAIPlayNothingUtilityConfig_;
    ClashAIAttackUtilityConfig AttackUtilityConfig;
    ClashAIPreserveCardUtilityConfig PreserveCardUtilityConfig;
    ClashAIConserveManaUtilityConfig ConserveManaUtilityConfig;
    ClashAIDiscardCardUtilityConfig DiscardCardUtilityConfig;
    ClashAIDrawCardUtilityConfig DrawCardUtilityConfig;
    ClashAIUseManaUtilityConfig UseManaUtilityConfig;
    DESCRIBE(ClashAIConfigs,
             (Turntime, ZeroCostStrength, AverageStrengthGrowthPerLevel, ValueOfDirectCounter, ValueOfSemiCounter,
              MinUrgency, SkipTurnProbability, TurnTimerInaccuracy, MaxAICommandsPerTurn, SecondsBetweenCommands,
              CounterValueImpactOnUnitStrength, MissingBalanceImpactOnUrgency, CounterImpactOnUrgency,
              NoDefUnitInLaneImpactFactorOnUrgency, ClashAIPlayCardUtilityConfig_, ClashAIPlayNothingUtilityConfig_,
              AttackUtilityConfig, PreserveCardUtilityConfig, ConserveManaUtilityConfig, DiscardCardUtilityConfig,
              DrawCardUtilityConfig, UseManaUtilityConfig))
};
