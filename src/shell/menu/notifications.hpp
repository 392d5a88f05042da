#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

// Shows the badge of a button while there is something to see behind it. A subclass subscribes `update` to what its
// answer depends on, and is asked at most once a frame. It sits on the button, for the badge itself is switched off.
class MenuNotification : public engine::Component {
public:
    virtual bool ShouldShowNotification() = 0;
    engine::Event<> OnUpdate;

    void update() { _isDirty = true; }

private:
    virtual int count() { return 0; }  // of what waits; with nothing to count, the badge says "!"
    void OnFrame(float seconds) final;

    engine::Ref<engine::Node> _badge;
    bool _isDirty = true;
    DESCRIBE(MenuNotification, (_badge))
};

// The badge of the menu's button: it is shown while any entry has one.
class SideBarNotifications : public MenuNotification {
public:
    bool ShouldShowNotification() override;

private:
    void OnStart() override;
    std::vector<MenuNotification*> badges() const { return _entries->GetAll<MenuNotification>(); }

    engine::Ref<engine::Node> _entries;
    DESCRIBE(SideBarNotifications, (_entries), MenuNotification)
};
