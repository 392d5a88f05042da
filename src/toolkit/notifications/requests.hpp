#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "foundation/config/kinds.hpp"

class GameNotification;
class TownData;

BOOST_DEFINE_ENUM_CLASS(NotificationType, Unset, ActionEvent, LevelUp, Tutorial, Shop, VideoAdBonus, EventfulDays,
                        BossTown, BossTownReward, ExperienceBonusNotification)

// A request for a tab in the notification columns. Requests are compared by address, not by content.
struct NotificationData {
    NotificationType Type = NotificationType::Unset;
    engine::Template<GameNotification> View = {};  // its components receive this request in Construct
    TownData* Town = nullptr;                      // null if the request is not about a town
    BossTownType BossTown = BossTownType::Unset;
    std::optional<int> RegionContentName = {};  // the region's id; empty if the request is not about a region
};

// All requests in the order in which they were made. They are not saved: their owners make them again after a start.
//     _notifications.Request({.Type = NotificationType::LevelUp, .View = _view, .Town = &town});
class NotificationsData {
public:
    using Entry = std::shared_ptr<const NotificationData>;

    const std::vector<Entry>& RequestedDisplayNotifications() const { return _requests; }
    Entry Find(NotificationType type, const TownData* town = nullptr) const;  // null if there is none
    bool Contains(const NotificationData& request) const;
    bool ContainsNotificationOfType(NotificationType type) const;

    void Request(const NotificationData& request);  // does nothing if there is a request of this type for the same town
    void Withdraw(NotificationType type, const TownData* town = nullptr);

    void AddDisplayRequestedNotification(Entry request);
    void RemoveDisplayRequestedNotification(const NotificationData& request);
    void RemoveAllNotifications(NotificationType type);

    engine::Event<> OnChanged;

private:
    std::vector<Entry> _requests;
};
