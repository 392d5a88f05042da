#include "reporters.hpp"

#include "battle/turns/clash_state.hpp"
#include "fight_observer.hpp"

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
    _sources.push_back(pool.AvailableChanged.Subscribe([this](int mana) { _observer.AvailableMana = mana; }));
    _sources.push_back(pool.UnlocksChanged.Subscribe([this](int crystals) { _observer.UnlockedMana = crystals; }));
    _observer.AvailableMana = pool.GetCurrentMana();
    _observer.UnlockedMana = pool.GetCurrentUnlockedMana();
}

void FightReporters::reportCampAndTime(AttackerViewModel& player, Countdown& gameTimer) {
    const AttackerResourcesViewModel& camp = player.Resources;
    _sources.push_back(
        camp.Current().Subscribe([this, &camp] { _observer.SiegeCampHealthPercent = camp.PercentileFinished(); }));
    _sources.push_back(gameTimer.TimerUpdated.Subscribe([this](const TimerUpdateEventArgs& update) {
        _observer.FightTimePercentile = std::clamp(1 - update.PercentileFinished, 0.f, 1.f);
    }));
}

void FightReporters::reportCards(AttackerViewModel& player) {
    CardHandViewModel& hand = player.CardHand;
    CardDeckModel& deck = hand.Deck();
    _observer.CardHand = hand.GetCollection();
    _sources.push_back(hand.HandChanged.Subscribe([this, &hand] { _observer.CardHand = hand.GetCollection(); }));
    _sources.push_back(deck.OnNoCardsInDeck.Subscribe([this] { _observer.InvokeOnNoCardsInDeck(); }));
    _sources.push_back(deck.CardsInDeckAmountChanged.Subscribe([this](int cards) { _observer.CardsInDeck = cards; }));
    _sources.push_back(player.FastDraw.OnFastDraw.Subscribe([this](const FastCardDrawEventArgs& draw) {
        _observer.ClashActions.Add(Communication::FastDrawClashAction(draw.Unit, draw.Manacosts));
    }));
}

// The hands read these entries, and return the cards of the dead to their decks.
void FightReporters::reportDeaths(ClashState& state) {
    for (Lane& lane : state.Lanes)
        _sources.push_back(lane.OnUnitDestroyed.Subscribe([this](const Unit& unit) {
            _observer.ClashActions.Add(Communication::UnitDiedClashAction(unit.Template, unit.GetLane().Id));
        }));
}

}
