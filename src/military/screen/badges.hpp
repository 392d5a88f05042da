#pragma once
#include "shell/menu/notifications.hpp"

class KingdomData;
class MilitaryService;
struct DefenseReportStatus;

namespace SFL::Inventory {
class IClashInventoryService;
}

// The badge of the military's menu entry: a card can newly be unlocked, a chest is new or ready, or a report waits.
class MilitaryNotification : public MenuNotification {
public:
    void Construct(MilitaryService& military, const KingdomData& kingdom,
                   SFL::Inventory::IClashInventoryService& chests, const DefenseReportStatus& reports);
    bool ShouldShowNotification() override { return count() > 0; }

protected:
    int newCards() const;
    int waitingChests() const;

private:
    int count() override;

    MilitaryService* _military = nullptr;
    SFL::Inventory::IClashInventoryService* _chests = nullptr;
    const DefenseReportStatus* _reports = nullptr;
    DESCRIBE(MilitaryNotification, (), MenuNotification)
};

// Only for the chests.
class MilitaryInventoryNotification : public MilitaryNotification {
    int count() override { return waitingChests(); }
    DESCRIBE(MilitaryInventoryNotification, (), MilitaryNotification)
};

// Only for the cards.
class MilitaryTroopNotification : public MilitaryNotification {
    int count() override { return newCards(); }
    DESCRIBE(MilitaryTroopNotification, (), MilitaryNotification)
};
