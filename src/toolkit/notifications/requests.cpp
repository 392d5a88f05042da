#include "requests.hpp"

NotificationsData::Entry NotificationsData::Find(NotificationType type, const TownData* town) const {
    for (const Entry& request : _requests)
        if (request->Type == type && request->Town == town) return request;
    return nullptr;
}

bool NotificationsData::Contains(const NotificationData& request) const {
    return std::ranges::count(_requests, &request, &Entry::get) > 0;
}

bool NotificationsData::ContainsNotificationOfType(NotificationType type) const {
    return std::ranges::any_of(_requests, [type](const Entry& request) { return request->Type == type; });
}

void NotificationsData::Request(const NotificationData& request) {
    if (!Find(request.Type, request.Town)) AddDisplayRequestedNotification(std::make_shared<NotificationData>(request));
}

void NotificationsData::Withdraw(NotificationType type, const TownData* town) {
    if (const Entry request = Find(type, town)) RemoveDisplayRequestedNotification(*request);
}

void NotificationsData::AddDisplayRequestedNotification(Entry request) {
    if (Contains(*request)) return;
    _requests.push_back(std::move(request));
    OnChanged();
}

void NotificationsData::RemoveDisplayRequestedNotification(const NotificationData& request) {
    const auto found = std::ranges::find(_requests, &request, &Entry::get);
    if (found == _requests.end()) return;
    _requests.erase(found);
    OnChanged();
}

void NotificationsData::RemoveAllNotifications(NotificationType type) {
    for (const Entry& request : std::vector(_requests))
        if (request->Type == type) RemoveDisplayRequestedNotification(*request);
}
