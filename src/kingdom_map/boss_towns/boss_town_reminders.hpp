#pragma once
#include "shell/reminders.hpp"

class BossTownDataRepository;
class BossTownTemplates;

// Reminds the player of the end of a boss town's session, and once before.
class BossTownReminders : public ReminderSource {
public:
    void Construct(BossTownDataRepository& bossTowns, const BossTownTemplates& templates) {
        _bossTowns = &bossTowns;
        _templates = &templates;
    }

private:
    void addTo(Reminders& reminders) override;

    double _secondsBeforeBossTownReset = 3600;
    BossTownDataRepository* _bossTowns = nullptr;
    const BossTownTemplates* _templates = nullptr;
    DESCRIBE(BossTownReminders, (_secondsBeforeBossTownReset), ReminderSource)
};
