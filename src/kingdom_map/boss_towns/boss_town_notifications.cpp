#include "boss_town_notifications.hpp"

#include "boss_town_data.hpp"
#include "boss_town_rewards.hpp"
#include "boss_town_templates.hpp"
#include "economy/kingdom_data.hpp"

void BossTownNotificationCreator::Construct(NotificationsData& requests, const BossTownTemplates& templates) {
    _requests = &requests;
    _templates = &templates;
}

void BossTownNotificationCreator::watch(TownData& town, BossTownData& boss) {
    _requests->Request({.Type = NotificationType::BossTown,
                        .View = _templates->GetTemplateOf(boss.BossTownType()).BossTownNotificationPrefab,
                        .Town = &town,
                        .BossTown = boss.BossTownType()});
}

void BossTownRewardNotificationCreator::watch(TownData& town, BossTownData& boss) {
    const NotificationData request{
        .Type = NotificationType::BossTownReward, .View = _view, .Town = &town, .BossTown = boss.BossTownType()};
    Keep(boss.RewardsToClaim.Watch([this, request, &boss] {
        if (*boss.RewardsToClaim >= 1) _requests->Request(request);
        else _requests->Withdraw(request.Type, request.Town);
    }));
}

void BossTownTab::Construct(const NotificationData& request, BossTownDataRepository& repository,
                            const BossTownTemplates& templates, PopupHandler& popups) {
    _bossTownData = &repository.GetBossTownData(request.BossTown);
    _templates = &templates;
    _popupHandler = &popups;
}

void BossTownTab::OpenRewards() {
    if (_currentPopup) return;
    const BossTownTemplate& look = _templates->GetTemplateOf(_bossTownData->BossTownType());
    _currentPopup = &_popupHandler->Create(look.BossTownRewardsPopupPrefab, *_bossTownData);
    _currentPopup->StartInAnimation();
}

void BossTownNotification::OnStart() {
    const engine::Callback<> comeOut{_tab.Get(), &GameNotification::startShowAnimation};
    Keep(BossTownData().Active.Subscribe(comeOut));
    Keep(BossTownData().TimeForNextSessionInSeconds().Subscribe(comeOut));
}

void BossTownRewardNotification::OnStart() {
    Keep(BossTownData().RewardsToClaim.Subscribe({_tab.Get(), &GameNotification::startShowAnimation}));
}
