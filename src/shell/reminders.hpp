#pragma once
#include "backend/time_sync_service.hpp"
#include "engine/core/node.hpp"
#include "texts/localizer.hpp"

// A message that the device shows to the player while the game is closed.
struct Reminder {
    // The ids under which the device knows the reminders. 1 to 5 belong to those that only invite the player to return.
    enum { ID_PRODUCTION_BONUS_EXPIRED = 6, ID_TOWN_FINISHED, ID_BOSS_TOWN, ID_DAILY_BONUS, ID_BLUEPRINTS, ID_CHEST };

    int Id = 0;
    double Seconds = 0;  // from now
    std::string Message;
};
using Reminders = std::vector<Reminder>;

// Raised when the player leaves the game. The listeners add their reminders.
struct RemindersWanted : engine::Event<Reminders&> {};

// Base of the components with which each folder adds its reminders.
class ReminderSource : public engine::Component {
public:
    void Construct(RemindersWanted& wanted, const Localizer& texts, const TimeSyncService& clock) {
        _texts = &texts;
        _clock = &clock;
        Keep(wanted.Subscribe({this, &ReminderSource::addTo}));
    }

protected:
    virtual void addTo(Reminders& reminders) = 0;

    const Localizer* _texts = nullptr;
    const TimeSyncService* _clock = nullptr;

private:
    DESCRIBE(ReminderSource, ())
};
