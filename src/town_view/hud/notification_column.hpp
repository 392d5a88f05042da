#pragma once
#include "economy/kingdom_data.hpp"
#include "toolkit/notifications/column.hpp"

// The notification column in a town. It ignores requests about other towns.
class TownViewNotificationContainerViewModel : public NotificationContainerViewModel {
public:
    void Construct(const TownData& town) { _townData = &town; }

private:
    bool isNotificationDataValid(const NotificationData& request) const override {
        return NotificationContainerViewModel::isNotificationDataValid(request) && isCorrectTown(request) &&
               isTargetBossTown(request);
    }
    bool isCorrectTown(const NotificationData& request) const {
        return !request.Town || request.Town->LocationID == _townData->LocationID;
    }
    bool isTargetBossTown(const NotificationData& request) const {
        if (request.Type != NotificationType::BossTown) return true;
        if (request.BossTown == BossTownType::Unset)
            throw std::logic_error(
                "A NotificationData of Type 'BossTown' should alsways be of class BossTownNotificationData");
        return request.BossTown == _townData->Template->bossTownType;
    }

    const TownData* _townData = nullptr;
    DESCRIBE(TownViewNotificationContainerViewModel, (), NotificationContainerViewModel)
};
