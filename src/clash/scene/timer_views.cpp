#include "timer_views.hpp"

#include "battle/battle.hpp"

namespace SFL::Clashes {

static Countdown& countdownOf(FightTimer timer, Battle& battle) {
    switch (timer) {
        case FightTimer::Game:
            break;
        case FightTimer::Round:
            return battle.RoundTimer;
        case FightTimer::CardDraw:
            return battle.Attacker.CardDrawTimer;
        case FightTimer::ManaUnlock:
            return battle.Attacker.ManaUnlockTimer;
        case FightTimer::ManaRegeneration:
            return battle.Attacker.ManaRegenerationTimer;
    }
    return battle.GameTimer;
}

static float shareOf(const TimerUpdateEventArgs& update) {
    return update.PercentileFinished == 1 ? 0 : update.PercentileFinished;
}

void TimerView::Construct(Battle& battle) {
    Keep(countdownOf(_timer, battle).TimerUpdated.Subscribe({this, &TimerView::show}));
}

void StopwatchTimerView::show(const TimerUpdateEventArgs& update) {
    const int percent = int(update.PercentileFinished * 100);
    _fill->Fill = percent == 100 ? 0 : float(percent) / 100;
}

void ImagewatchTimerView::show(const TimerUpdateEventArgs& update) {
    _fill->Fill = std::clamp(_reverse ? 1 - shareOf(update) : shareOf(update), 0.f, 1.f);
}

void CardDrawImagewatch::Construct(Battle& battle) { _deck = &battle.Attacker.CardHand.Deck(); }

void CardDrawImagewatch::show(const TimerUpdateEventArgs& update) {
    if (_deck->CanDraw()) ImagewatchTimerView::show(update);
}

void SliderTimerView::show(const TimerUpdateEventArgs& update) {
    _slider->SetValueAtOnce(std::max(1 - shareOf(update), 0.f));
}

void EventTimerView::show(const TimerUpdateEventArgs& update) {
    timerUpdatedPercentile(update.PercentileFinished);
    timerUpdatedRemaining(update.RemainingTime);
}

}
