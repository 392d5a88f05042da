#pragma once
#include "shell/reminders.hpp"

struct DailyBonusDataRepository;

// Reminds the player in the morning that a daily card has a reward for them.
class DailyBonusReminder : public ReminderSource {
public:
    void Construct(DailyBonusDataRepository& cards) { _cards = &cards; }

private:
    void addTo(Reminders& reminders) override;

    float _hoursOfDailyBonusClaimableNotification = 9;  // the time of the day
    DailyBonusDataRepository* _cards = nullptr;
    DESCRIBE(DailyBonusReminder, (_hoursOfDailyBonusClaimableNotification), ReminderSource)
};
