#pragma once
// The tabs of the boss towns in the notification columns.
#include "boss_town_views.hpp"
#include "boss_town_watchers.hpp"
#include "toolkit/notifications/views.hpp"

class BossTownRewardsPopup;
class PopupHandler;

// Asks for a tab for every boss town, for as long as it exists itself.
class BossTownNotificationCreator : public BossTownsWatcher {
public:
    void Construct(NotificationsData& requests, const BossTownTemplates& templates);

private:
    void watch(TownData& town, BossTownData& boss) override;
    void OnDestroyed() override { _requests->RemoveAllNotifications(NotificationType::BossTown); }

    NotificationsData* _requests = nullptr;
    const BossTownTemplates* _templates = nullptr;
    DESCRIBE(BossTownNotificationCreator, (), BossTownsWatcher)
};

// Asks for a second tab while level rewards wait.
class BossTownRewardNotificationCreator : public BossTownsWatcher {
public:
    void Construct(NotificationsData& requests) { _requests = &requests; }

private:
    void watch(TownData& town, BossTownData& boss) override;

    engine::Template<GameNotification> _view;
    NotificationsData* _requests = nullptr;
    DESCRIBE(BossTownRewardNotificationCreator, (_view), BossTownsWatcher)
};

// What the two tabs share: their boss town, and the way to its rewards.
class BossTownTab : public engine::Component, public IBossTownHolder {
public:
    void Construct(const NotificationData& request, BossTownDataRepository& repository,
                   const BossTownTemplates& templates, PopupHandler& popups);

    ::BossTownData& BossTownData() const override { return *_bossTownData; }
    void OpenRewards();

protected:
    engine::Ref<GameNotification> _tab;

private:
    ::BossTownData* _bossTownData = nullptr;
    const BossTownTemplates* _templates = nullptr;
    PopupHandler* _popupHandler = nullptr;
    engine::Ref<BossTownRewardsPopup> _currentPopup;
    DESCRIBE(BossTownTab, (_tab, OpenRewards))
};

// The tab with the clock. It stays out of sight until its town is built, and comes out whenever the session changes.
class BossTownNotification : public BossTownTab {
    void OnCreated() override;
    void OnStart() override;

    DESCRIBE(BossTownNotification, (), BossTownTab)
};

// The tab that tells of rewards. It comes out again for every new one.
class BossTownRewardNotification : public BossTownTab {
    void OnStart() override;

    DESCRIBE(BossTownRewardNotification, (), BossTownTab)
};
