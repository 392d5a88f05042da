#pragma once
#include <functional>

#include "shell/menu/notifications.hpp"

class KingdomData;
class MilitaryService;
struct DefenseReportStatus;

namespace SFL::Inventory {
class IClashInventoryService;
}

// Base of the badges for the military. Each names what it counts.
class MilitaryBadge : public MenuNotification {
public:
    bool ShouldShowNotification() override { return count() > 0; }

protected:
    void countCards(MilitaryService& military, const KingdomData& kingdom);  // counts cards that can be unlocked
    void countChests(SFL::Inventory::IClashInventoryService& chests);  // counts chests that are new or can be opened

private:
    int count() final;

    std::vector<std::function<int()>> _counts;
    DESCRIBE(MilitaryBadge, (), MenuNotification)
};

// The badge on the menu's entry for the military. It also appears for an unread report of a fight, but does not count
// it: reports have an entry of their own.
class MilitaryNotification : public MilitaryBadge {
public:
    void Construct(MilitaryService& military, const KingdomData& kingdom,
                   SFL::Inventory::IClashInventoryService& chests, const DefenseReportStatus& reports);
    bool ShouldShowNotification() override;

private:
    const DefenseReportStatus* _reports = nullptr;
    DESCRIBE(MilitaryNotification, (), MilitaryBadge)
};

// The badge on the military screen's tile for the chests.
class MilitaryInventoryNotification : public MilitaryBadge {
public:
    void Construct(SFL::Inventory::IClashInventoryService& chests) { countChests(chests); }
    DESCRIBE(MilitaryInventoryNotification, (), MilitaryBadge)
};

// The badge on the military screen's tile for the troops.
class MilitaryTroopNotification : public MilitaryBadge {
public:
    void Construct(MilitaryService& military, const KingdomData& kingdom) { countCards(military, kingdom); }
    DESCRIBE(MilitaryTroopNotification, (), MilitaryBadge)
};
