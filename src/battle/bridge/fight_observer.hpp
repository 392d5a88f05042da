#pragma once
#include "clash_actions.hpp"
#include "foundation/observable.hpp"

namespace SFL::Communication {

// What the rest of the game may know of the running fight. The values are the player's; the fight writes them.
class GlobalFightObserver {
public:
    void InvokeOnFightStarted() const { raise(OnFightStarted); }
    void InvokeOnFightWon() const { raise(OnFightWon); }
    void InvokeOnFightLost() const { raise(OnFightLost); }
    void InvokeOnChectCollected() const { raise(OnChestCollected); }
    void InvokeOnNoCardsInDeck() const { raise(OnNoCardsInDeck); }

    Observable<bool> IsInFight = false;
    Observable<float> FightTimePercentile = 1;  // the share of the game time that is left
    Observable<int> UnlockedMana = 2;
    Observable<int> AvailableMana = 0;
    Observable<float> SiegeCampHealthPercent = 1;  // 0 to 1
    Observable<int> CardsInDeck = 6;
    Observable<Clashes::Cards> CardHand;  // an entry for each slot; none for an empty one
    ClashActionLog ClashActions;

    engine::Event<> OnFightStarted;
    engine::Event<> OnFightWon;
    engine::Event<> OnFightLost;  // not when the player concedes
    engine::Event<> OnChestCollected;
    engine::Event<> OnNoCardsInDeck;

private:
    static void raise(const engine::Event<>& event) { event(); }
};

}
