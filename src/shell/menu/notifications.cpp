#include "notifications.hpp"

void MenuNotification::OnFrame(float) {
    if (!std::exchange(_isDirty, false)) return;
    _badge->SetActive(ShouldShowNotification());
    OnUpdate();
}

void SideBarNotifications::OnStart() {
    for (MenuNotification* badge : badges()) badge->OnUpdate.Add({this, &MenuNotification::update});
}

bool SideBarNotifications::ShouldShowNotification() {
    return std::ranges::any_of(badges(), &MenuNotification::ShouldShowNotification);
}
