#pragma once
#include "utility_functions.hpp"

namespace SFL::Clashes {

using UtilityFunctions = std::vector<std::unique_ptr<UtilityFunction>>;

// Makes the options of a decision and picks the best. A rigged AI plays into no blocked lane.
class UtilityService {
public:
    UtilityService(const AIContext& context, const RiggedAISettings& rigging);

    // Each card on each lane, then: play nothing, conserve mana, use mana, discard, preserve cards, draw.
    UtilityFunctions CreateFunctions();
    std::unique_ptr<IAICommand> CreateBestCommand();  // among equals the first

private:
    UtilityFunction::Weighting draw(float weight, float randomRange);
    UtilityFunctions createRankedFunctions();
    void log(const UtilityFunctions& ranked);

    AIContext _context;
    const RiggedAISettings& _rigging;
    bool _isRigged;
    std::vector<int> _blockedAtStart;
};

// Plays the castle. Whenever its timer expires it makes a short chain of decisions, unless it skips that turn. A chain
// ends only by itself or by the next turn, not by a pause or the end of the fight.
class DefenderAgent {
public:
    DefenderAgent(ClashState& state, const PlayerServices& services, const RiggedAISettings& rigging);
    DefenderAgent(const DefenderAgent&) = delete;

    void Tick(float seconds);

    AITimer Timer;
    AIBrain Brain;
    UtilityService Utilities;

private:
    struct Chain {
        int NextCommand;
        float SecondsLeft;
    };

    void doTurnCommands();
    void performBestCommand(int index);

    engine::RandomGenerator& _random;
    bool _useTurnSkip;
    std::optional<Chain> _chain;
};

}
