#pragma once
#include "engine/core/container.hpp"
#include "notification_module.hpp"

class TimeSyncService;

// A notification with texts in the player's language.
struct VLNotification {
    int Id = 0;
    std::string Title, Message;
    engine::TimeSpan Delay;
    engine::Colour BackgroundColor = {};
    std::string SoundName = {};
    bool Vibrate = true;
    bool Light = true;
    std::string BigIcon = "app_icon";
};

// Schedules the game's notifications with the publisher's module, sorted by time.
class NotificationService : public engine::Hooks {
public:
    NotificationService(Quillop::Modules::NotificationModule& module, ModuleManager& modules,
                        const TimeSyncService& clock)
        : _module(module), _modules(modules), _clock(clock) {}

    void Send(std::vector<VLNotification> notifications);
    void Send(const VLNotification& notification, int badge);
    void Cancel(int id) { _module.CancelLocalNotification(id); }
    void Clear() { _module.ClearAllNotifications(); }

private:
    void Initialize() override { _modules.RegisterModule(_module); }
    void Dispose() override { _modules.UnregisterModule<Quillop::Modules::NotificationModule>(); }

    Quillop::Modules::NotificationModule& _module;
    ModuleManager& _modules;
    const TimeSyncService& _clock;
};
