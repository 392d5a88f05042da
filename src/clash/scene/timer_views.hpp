#pragma once
#include "battle/sides/timers.hpp"
#include "engine/ui/bars.hpp"

namespace SFL::Clashes {

class Battle;
class CardDeckModel;

// The timers that a view can show. The last three are those of the player's side.
BOOST_DEFINE_ENUM_CLASS(FightTimer, Game, Round, CardDraw, ManaUnlock, ManaRegeneration)

// Base of views that show a timer. They are updated whenever the timer is.
class TimerView : public engine::Component {
public:
    void Construct(Battle& battle);

protected:
    virtual void show(const TimerUpdateEventArgs& update) = 0;

    FightTimer _timer = FightTimer::Game;

private:
    DESCRIBE(TimerView, (_timer))
};

// A circle that fills up in steps of one percent. It is empty again when the timer expires.
class StopwatchTimerView : public TimerView {
    void show(const TimerUpdateEventArgs& update) override;

    engine::Ref<engine::Image> _fill;
    DESCRIBE(StopwatchTimerView, (_fill), TimerView)
};

// An image that fills up, or gets empty if it is reversed.
class ImagewatchTimerView : public TimerView {
protected:
    void show(const TimerUpdateEventArgs& update) override;

private:
    engine::Ref<engine::Image> _fill;
    bool _reverse = false;
    DESCRIBE(ImagewatchTimerView, (_fill, _reverse), TimerView)
};

// Shows the time until the player's next card. It stops while the deck is empty.
class CardDrawImagewatch : public ImagewatchTimerView {
public:
    CardDrawImagewatch() { _timer = FightTimer::CardDraw; }
    void Construct(Battle& battle);

private:
    void show(const TimerUpdateEventArgs& update) override;

    const CardDeckModel* _deck = nullptr;
    DESCRIBE(CardDrawImagewatch, (), ImagewatchTimerView)
};

// A bar that gets empty. It is full again when the timer expires.
class SliderTimerView : public TimerView {
    void show(const TimerUpdateEventArgs& update) override;

    engine::Ref<engine::Bar> _slider;
    DESCRIBE(SliderTimerView, (_slider), TimerView)
};

// Passes the values of its timer to receivers that are set in the design data.
class EventTimerView : public TimerView {
public:
    engine::Event<float> timerUpdatedPercentile;
    engine::Event<float> timerUpdatedRemaining;

private:
    void show(const TimerUpdateEventArgs& update) override;
    DESCRIBE(EventTimerView, (timerUpdatedPercentile, timerUpdatedRemaining), TimerView)
};

}
