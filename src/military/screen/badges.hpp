#pragma once
#include "shell/menu/notifications.hpp"

class KingdomData;
class MilitaryService;
struct DefenseReportStatus;

namespace SFL::Inventory {
class IClashInventoryService;
}

// The badge on the menu's entry for the military. It counts cards that can be unlocked, chests that are new or can be
// opened, and an unread report of fights.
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

// A badge that counts only the chests.
class MilitaryInventoryNotification : public MilitaryNotification {
    int count() override { return waitingChests(); }
    DESCRIBE(MilitaryInventoryNotification, (), MilitaryNotification)
};

// A badge that counts only the cards.
class MilitaryTroopNotification : public MilitaryNotification {
    int count() override { return newCards(); }
    DESCRIBE(MilitaryTroopNotification, (), MilitaryNotification)
};
