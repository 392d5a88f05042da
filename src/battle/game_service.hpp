#pragma once
#include <optional>

#include "signals.hpp"

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::Clashes {

class ClashState;

// Decides the fight when the castle or the camp has fallen, or when the player concedes. Only the first decision
// counts.
class GameService {
public:
    GameService(ClashState& state, ClashFinishedSignal& finished, Communication::GlobalFightObserver& observer);
    GameService(const GameService&) = delete;

    const std::optional<ClashFinishedSignalArgs>& Result() const { return _result; }
    bool HasAttackerWon() const;

    void WinGame();
    void LooseGame();  // concedes the fight; the observer's OnFightLost is not raised
    bool EndGame(const PlayerViewModel& winner, bool conceded);  // returns false if the fight was decided before

private:
    void loseCamp();

    ClashState& _state;
    ClashFinishedSignal& _finished;
    Communication::GlobalFightObserver& _observer;
    std::optional<ClashFinishedSignalArgs> _result;
    engine::Subscription _castle;
    engine::Subscription _camp;
};

}
