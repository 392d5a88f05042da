#pragma once
#include "utility_functions.hpp"

namespace SFL::Clashes {

using UtilityFunctions = std::vector<std::unique_ptr<UtilityFunction>>;

// Creates the options of a decision and picks the best one. A rigged AI leaves out the lanes that are blocked for it.
class UtilityService {
public:
    UtilityService(const AIContext& context, const RiggedAISettings& rigging);

    // Returns one option for each card on each lane, and after these the options to play nothing, conserve mana, use
    // mana, discard, preserve cards and draw.
    UtilityFunctions CreateFunctions();
    std::unique_ptr<IAICommand> CreateBestCommand();  // if several options rate equally, the first wins

private:
    UtilityFunction::Weighting draw(float weight, float randomRange);
    UtilityFunctions createRankedFunctions();
    void logRanking();

    AIContext _context;
    const RiggedAISettings& _rigging;
    bool _isRigged;
    std::vector<int> _blockedAtStart;
};

// Plays the castle. Whenever its timer expires, it skips the turn, or begins a new short chain of decisions. A pause or
// the end of the fight does not interrupt a chain.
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
