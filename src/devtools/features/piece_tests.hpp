#pragma once
// Rows that show ready-made components for which the game has no use at present.
#include "backend/modules/file_cache.hpp"
#include "engine/ui/picture.hpp"
#include "feature_test.hpp"
#include "services/reminders/notification_handler.hpp"
#include "shell/thread_runner.hpp"
#include "toolkit/notifications/requests.hpp"
#include "toolkit/notifications/views.hpp"

class RequestHandler;

// Requests a tab in a notification column.
class NotificationTest : public FeatureTest {
public:
    void Construct(NotificationsData& requests) { _requests = &requests; }
    void Ask() { _requests->Request({.Type = Type, .View = _tab}); }

private:
    static constexpr auto Type = NotificationType::Shop;  // no column of the game lists it
    void OnDestroyed() override { _requests->Withdraw(Type); }

    engine::Template<GameNotification> _tab;
    NotificationsData* _requests = nullptr;
    DESCRIBE(NotificationTest, (_tab, Ask), FeatureTest)
};

// Reports an action to a NotificationHandler, as if the player had chosen it in a notification of the device.
class NotificationActionTest : public FeatureTest {
public:
    void Run();

private:
    engine::Ref<NotificationHandler> _handler;
    DESCRIBE(NotificationActionTest, (_handler, Run), FeatureTest)
};

// Works for a second on another thread, and counts the frames that the game shows meanwhile.
class ThreadTest : public FeatureTest {
public:
    void Run();

private:
    void OnFrame(float) override { ++_frames; }

    engine::Ref<ThreadRunner> _runner;
    int _frames = 0;
    DESCRIBE(ThreadTest, (_runner, Run), FeatureTest)
};

// Shows a picture of the game's server. The first time it is downloaded, later it comes from the cache.
class PictureCacheTest : public FeatureTest {
public:
    void Construct(const RequestHandler& server) { _server = &server; }
    void Show();
    void Clear();

private:
    void OnStart() override;
    void show(const engine::Pixels& picture, const std::string& origin);

    engine::Ref<Quillop::Modules::TextureCache> _cache;
    engine::Ref<engine::Picture> _picture;
    std::string _path = "/pictures/captain.png";
    const RequestHandler* _server = nullptr;
    DESCRIBE(PictureCacheTest, (_cache, _picture, _path, Show, Clear), FeatureTest)
};
