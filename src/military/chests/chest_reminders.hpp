#pragma once
#include "shell/reminders.hpp"

namespace SFL::Inventory {

class ClashInventoryData;

// Reminds the player of chests whose locks will be open.
class ChestReminders : public ReminderSource {
public:
    void Construct(ClashInventoryData& chests) { _chests = &chests; }

private:
    void addTo(Reminders& reminders) override;

    ClashInventoryData* _chests = nullptr;
    DESCRIBE(ChestReminders, (), ReminderSource)
};

}
