#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

// Shows the badge of a button while there is something new behind it. A subclass subscribes `update` to everything that
// its answer depends on, and is asked at most once a frame. It sits on the button, as the badge itself is switched off
// while hidden.
class MenuNotification : public engine::Component {
public:
    virtual bool ShouldShowNotification() = 0;
    bool IsShown() const { return _isShown; }  // false if the component could not get its services
    engine::Event<> OnUpdate;

    void update() { _isDirty = true; }

private:
    virtual int count() { return 0; }  // the number on the badge; 0 shows "!"
    void OnFrame(float seconds) final;

    engine::Ref<engine::Node> _badge;
    bool _isDirty = true;
    bool _isShown = false;
    DESCRIBE(MenuNotification, (_badge))
};

// The badge of the menu's button, shown while any entry of the menu has a badge.
class SideBarNotifications : public MenuNotification {
public:
    bool ShouldShowNotification() override;

private:
    void OnStart() override;
    std::vector<MenuNotification*> badges() const { return _entries->GetAll<MenuNotification>(); }

    engine::Ref<engine::Node> _entries;
    DESCRIBE(SideBarNotifications, (_entries), MenuNotification)
};
