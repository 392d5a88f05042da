/*
 * Mirrors a running fight into the observer that the rest of the game reads. The constructor
 * subscribes to the events of the player's side, the lanes and the clock, and copies the mana and
 * the cards once by hand. Changes then flow one way, from the fight to the observer. IsInFight is
 * switched last at both ends, so whoever reacts to it finds the other values already set.
 */
#include "reporters.hpp"

#include "battle/turns/clash_state.hpp"
#include "fight_observer.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

FightReporters::FightReporters(Communication::GlobalFightObserver& observer, ClashState& state, Countdown& gameTimer)
    : _observer(observer) {
    reportMana(state.Attacker);
    reportCampAndTime(state.Attacker, gameTimer);
    reportCards(state.Attacker);
    reportDeaths(state);
    _observer.IsInFight = true;
}

FightReporters::~FightReporters() {
    _observer.AvailableMana = 0;
    _observer.UnlockedMana = 0;
    _observer.FightTimePercentile = 1;
    _observer.SiegeCampHealthPercent = 1;
    _observer.CardHand = Cards();
    _observer.IsInFight = false;
}

void FightReporters::reportMana(AttackerViewModel& player) {
    ManaPoolViewModel& pool = player.ManaPool;
    Keep(pool.AvailableChanged.Subscribe([this](int mana) { _observer.AvailableMana = mana; }));
    Keep(pool.UnlocksChanged.Subscribe([this](int crystals) { _observer.UnlockedMana = crystals; }));
    // The pool was filled before anyone subscribed here, so its first values have to be fetched.
    _observer.AvailableMana = pool.GetCurrentMana();
    _observer.UnlockedMana = pool.GetCurrentUnlockedMana();
}

void FightReporters::reportCampAndTime(AttackerViewModel& player, Countdown& gameTimer) {
    // The lambda below keeps a reference to the camp. This holds because Battle declares
    // _reporters after Attacker and so destroys it first. No start values are copied in this
    // method: both shares are 1 by default, and the destructor sets them back to 1.
    const AttackerResourcesViewModel& camp = player.Resources;
    Keep(camp.Current().Subscribe([this, &camp] { _observer.SiegeCampHealthPercent = camp.PercentileFinished(); }));
    Keep(gameTimer.TimerUpdated.Subscribe([this](const TimerUpdateEventArgs& update) {
        // The timer reports the share that has passed, the observer shows the share that is left:
        // 0.25 becomes 0.75. The clamp keeps an update beyond the end from giving a negative
        // share.
        _observer.FightTimePercentile = std::clamp(1 - update.PercentileFinished, 0.f, 1.f);
    }));
}

void FightReporters::reportCards(AttackerViewModel& player) {
    CardHandViewModel& hand = player.CardHand;
    CardDeckModel& deck = hand.Deck();
    // The hand draws its start cards in its own constructor, before HandChanged has a listener
    // here.
    _observer.CardHand = hand.GetCollection();
    _observer.CardsInDeck = deck.CardsInDeckAmount();
    Keep(hand.HandChanged.Subscribe([this, &hand] { _observer.CardHand = hand.GetCollection(); }));
    Keep(deck.OnNoCardsInDeck.Subscribe([this] { _observer.InvokeOnNoCardsInDeck(); }));
    Keep(deck.CardsInDeckAmountChanged.Subscribe([this](int cards) { _observer.CardsInDeck = cards; }));
    Keep(player.FastDraw.OnFastDraw.Subscribe([this](const FastCardDrawEventArgs& draw) {
        _observer.ClashActions.Add(Communication::FastDrawClashAction(draw.Unit, draw.Manacosts));
    }));
}

// CardHandViewModel reads these entries, and puts the card of a dead unit back into the deck.
void FightReporters::reportDeaths(ClashState& state) {
    for (Lane& lane : state.Lanes)
        Keep(lane.OnUnitDestroyed.Subscribe([this](const Unit& unit) {
            _observer.ClashActions.Add(Communication::UnitDiedClashAction(unit.Template, unit.GetLane().Id));
        }));
}

}
