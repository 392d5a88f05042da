#pragma once
#include "battle/sides/timers.hpp"
#include "engine/ui/bars.hpp"

namespace SFL::Clashes {

class Battle;
class CardDeckModel;

// The timers that a view can show. Those of a side are the player's.
BOOST_DEFINE_ENUM_CLASS(FightTimer, Game, Round, CardDraw, ManaUnlock, ManaRegeneration)

// Redraws at every update of its timer.
class TimerView : public engine::Component {
public:
    void Construct(Battle& battle);

protected:
    virtual void show(const TimerUpdateEventArgs& update) = 0;

    FightTimer _timer = FightTimer::Game;

private:
    DESCRIBE(TimerView, (_timer))
};

// A circle that fills in whole percents, and is empty again at the end.
class StopwatchTimerView : public TimerView {
    void show(const TimerUpdateEventArgs& update) override;

    engine::Ref<engine::Image> _fill;
    DESCRIBE(StopwatchTimerView, (_fill), TimerView)
};

// An image that fills, or in reverse empties.
class ImagewatchTimerView : public TimerView {
protected:
    void show(const TimerUpdateEventArgs& update) override;

private:
    engine::Ref<engine::Image> _fill;
    bool _reverse = false;
    DESCRIBE(ImagewatchTimerView, (_fill, _reverse), TimerView)
};

// The way to the player's next card. It stands still while the deck is empty.
class CardDrawImagewatch : public ImagewatchTimerView {
public:
    CardDrawImagewatch() { _timer = FightTimer::CardDraw; }
    void Construct(Battle& battle);

private:
    void show(const TimerUpdateEventArgs& update) override;

    const CardDeckModel* _deck = nullptr;
    DESCRIBE(CardDrawImagewatch, (), ImagewatchTimerView)
};

// A bar that empties, and is full again at the end.
class SliderTimerView : public TimerView {
    void show(const TimerUpdateEventArgs& update) override;

    engine::Ref<engine::Bar> _slider;
    DESCRIBE(SliderTimerView, (_slider), TimerView)
};

// Hands the values of its timer to what the design data name.
class EventTimerView : public TimerView {
public:
    engine::Event<float> timerUpdatedPercentile;
    engine::Event<float> timerUpdatedRemaining;

private:
    void show(const TimerUpdateEventArgs& update) override;
    DESCRIBE(EventTimerView, (timerUpdatedPercentile, timerUpdatedRemaining), TimerView)
};

}
