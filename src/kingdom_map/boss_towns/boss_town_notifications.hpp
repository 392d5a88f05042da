#pragma once
// The tabs of the boss towns in the notification columns.
#include "boss_town_views.hpp"
#include "boss_town_watchers.hpp"
#include "toolkit/notifications/views.hpp"

class BossTownRewardsPopup;
class PopupHandler;

// Requests one notification tab for every boss town of the kingdom, built or not.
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

// Requests a second tab for a boss town while level rewards can be claimed there.
class BossTownRewardNotificationCreator : public BossTownsWatcher {
public:
    void Construct(NotificationsData& requests) { _requests = &requests; }

private:
    void watch(TownData& town, BossTownData& boss) override;

    engine::Template<GameNotification> _view;
    NotificationsData* _requests = nullptr;
    DESCRIBE(BossTownRewardNotificationCreator, (_view), BossTownsWatcher)
};

// Base of both tabs: knows the tab's boss town, and opens the popup with its rewards.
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

// The tab with the clock. It slides in whenever the session changes.
class BossTownNotification : public BossTownTab {
    void OnStart() override;

    DESCRIBE(BossTownNotification, (), BossTownTab)
};

// The tab for rewards that can be claimed. It slides in again whenever their number changes.
class BossTownRewardNotification : public BossTownTab {
    void OnStart() override;

    DESCRIBE(BossTownRewardNotification, (), BossTownTab)
};
