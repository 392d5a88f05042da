/*
 * Ends the fight once, whatever the cause. A fallen castle, a lost camp and a concession all lead
 * to EndGame, which returns true only for the first of them. The observer hears of a win or loss
 * only on true, so a camp that falls after the castle reports no loss.
 */
#include "game_service.hpp"

#include "bridge/fight_observer.hpp"
#include "foundation/config/unit_creation_data.hpp"
#include "turns/clash_state.hpp"

namespace SFL::Clashes {

GameService::GameService(ClashState& state, ClashFinishedSignal& finished, Communication::GlobalFightObserver& observer)
    : _state(state),
      _finished(finished),
      _observer(observer),
      _castle(state.Defender.OnDefenderHealthDepleted.Subscribe({this, &GameService::WinGame})),
      _camp(state.Attacker.Resources.OnResourcesDepleted.Subscribe({this, &GameService::loseCamp})) {}

bool GameService::HasAttackerWon() const { return _result && _result->Winner == &_state.Attacker; }

void GameService::WinGame() {
    if (EndGame(_state.Attacker, false)) _observer.InvokeOnFightWon();
}

void GameService::LooseGame() { EndGame(_state.Defender, true); }

void GameService::loseCamp() {
    if (EndGame(_state.Defender, false)) _observer.InvokeOnFightLost();
}

bool GameService::EndGame(const PlayerViewModel& winner, bool conceded) {
    if (_result) return false;
    // Stored before the signal, so that its listeners see a decided fight and a nested call of
    // EndGame returns false.
    _result = {&winner, conceded};
    _finished(*_result);
    return true;
}

}
