#pragma once
#include <optional>

#include "signals.hpp"

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::Clashes {

class ClashState;

// Decides the fight: by the fall of the castle or the camp, or by a concession. The first decision is final.
class GameService {
public:
    GameService(ClashState& state, ClashFinishedSignal& finished, Communication::GlobalFightObserver& observer);
    GameService(const GameService&) = delete;

    const std::optional<ClashFinishedSignalArgs>& Result() const { return _result; }
    bool HasAttackerWon() const;

    void WinGame();
    void LooseGame();                                            // concedes; the observer hears of no loss
    bool EndGame(const PlayerViewModel& winner, bool conceded);  // false if it was decided already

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
