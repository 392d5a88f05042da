#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "foundation/config/kinds.hpp"

class GameNotification;
class TownData;

BOOST_DEFINE_ENUM_CLASS(NotificationType, Unset, ActionEvent, LevelUp, Tutorial, Shop, VideoAdBonus, EventfulDays,
                        BossTown, BossTownReward, ExperienceBonusNotification)

// Asks for a tab in the notification columns. Two requests are the same only if they are the same object.
struct NotificationData {
    NotificationType Type = NotificationType::Unset;
    engine::Template<GameNotification> View = {};  // its parts get this request in Construct
    TownData* Town = nullptr;                      // if it concerns one
    BossTownType BossTown = BossTownType::Unset;
    std::optional<int> RegionContentName = {};  // the region's id, if it concerns one
};

// The requests of this run, in the order of asking. They are not saved: each owner asks again after a start.
//     _notifications.Request({.Type = NotificationType::LevelUp, .View = _view, .Town = &town});
class NotificationsData {
public:
    using Entry = std::shared_ptr<const NotificationData>;

    const std::vector<Entry>& RequestedDisplayNotifications() const { return _requests; }
    Entry Find(NotificationType type, const TownData* town = nullptr) const;  // or none
    bool Contains(const NotificationData& request) const;
    bool ContainsNotificationOfType(NotificationType type) const;

    void Request(const NotificationData& request);  // unless there is one of its type for its town
    void Withdraw(NotificationType type, const TownData* town = nullptr);

    void AddDisplayRequestedNotification(Entry request);
    void RemoveDisplayRequestedNotification(const NotificationData& request);
    void RemoveAllNotifications(NotificationType type);

    engine::Event<> OnChanged;

private:
    std::vector<Entry> _requests;
};
