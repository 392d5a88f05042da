#include "notifications.hpp"

#include "engine/ui/label.hpp"

void MenuNotification::OnFrame(float) {
    if (!std::exchange(_isDirty, false)) return;
    _isShown = ShouldShowNotification();
    _badge->SetActive(_isShown);
    for (engine::Label* label : _badge->GetAll<engine::Label>())
        label->SetText(count() ? std::to_string(count()) : "!");
    OnUpdate();
}

void SideBarNotifications::OnStart() {
    for (MenuNotification* badge : badges()) badge->OnUpdate.Add({this, &MenuNotification::update});
}

bool SideBarNotifications::ShouldShowNotification() {
    return std::ranges::any_of(badges(), &MenuNotification::IsShown);
}
