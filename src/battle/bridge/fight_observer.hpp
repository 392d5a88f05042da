#pragma once
#include "clash_actions.hpp"
#include "foundation/observable.hpp"

namespace SFL::Communication {

// What the rest of the game can read about the running fight. The fight writes the values. All of them concern the
// player's side.
class GlobalFightObserver {
public:
    void InvokeOnFightStarted() const { raise(OnFightStarted); }
    void InvokeOnFightWon() const { raise(OnFightWon); }
    void InvokeOnFightLost() const { raise(OnFightLost); }
    void InvokeOnChectCollected() const { raise(OnChestCollected); }
    void InvokeOnNoCardsInDeck() const { raise(OnNoCardsInDeck); }

    Observable<bool> IsInFight = false;
    Observable<float> FightTimePercentile = 1;  // share of the game time that is left, 1 to 0
    Observable<int> UnlockedMana = 2;
    Observable<int> AvailableMana = 0;
    Observable<float> SiegeCampHealthPercent = 1;  // 0 to 1
    Observable<int> CardsInDeck = 6;
    Observable<Clashes::Cards> CardHand;  // one entry for each slot; null for an empty slot
    ClashActionLog ClashActions;

    engine::Event<> OnFightStarted;
    engine::Event<> OnFightWon;
    engine::Event<> OnFightLost;  // not raised when the player concedes
    engine::Event<> OnChestCollected;
    engine::Event<> OnNoCardsInDeck;

private:
    static void raise(const engine::Event<>& event) { event(); }
};

}
