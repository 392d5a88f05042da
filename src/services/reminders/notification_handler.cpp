#include "notification_handler.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/kingdom_data.hpp"
#include "economy/timed_bonus.hpp"
#include "engine/core/application.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "kingdom_map/boss_towns/boss_town_templates.hpp"
#include "military/chests/chest_inventory.hpp"
#include "shop/daily_bonus.hpp"

using engine::TimeSpan;

static TimeSpan inWholeSeconds(double seconds) { return TimeSpan::FromSeconds(std::trunc(seconds)); }

static std::string chestNameKey(const std::string& chestId) {
    const bool isKnown = chestId == "chest1" || chestId == "chest2" || chestId == "chest3";
    return isKnown ? std::string("clashinventory.chests.") + chestId.back() : "No name for this chest";
}

void NotificationHandler::Construct(NotificationService& service, engine::Application& application,
                                    const Localizer& localizer, const TimeSyncService& clock,
                                    const ProductionBonusService& bonus, const KingdomData& kingdom,
                                    BossTownDataRepository& bossTowns, const BossTownTemplates& bossTemplates,
                                    DailyBonusDataRepository& dailyCards, SFL::Inventory::ClashInventoryData& chests) {
    _service = &service;
    _application = &application;
    _localizer = &localizer;
    _clock = &clock;
    _bonus = &bonus;
    _kingdom = &kingdom;
    _bossTowns = &bossTowns;
    _bossTemplates = &bossTemplates;
    _dailyCards = &dailyCards;
    _chests = &chests;
}

void NotificationHandler::OnStart() {
    cancelNotifications();
    Keep(_application->OnPaused.Subscribe({this, &NotificationHandler::onPaused}));
    Keep(_application->OnQuitting.Subscribe({this, &NotificationHandler::sendNotifications}));
}

void NotificationHandler::onPaused(bool isPaused) {
    if (_application->IsWakingUp()) return;  // the device was asleep, so the pause is already over
    if (isPaused) sendNotifications();
    else cancelNotifications();
}

void NotificationHandler::sendNotifications() {
    if (std::exchange(_areSent, true)) return;  // already sent at the pause before the end of the game
    List list;
    for (const DefaultNotification& each : defaultNotifications)
        list.push_back({each.Id, _localizer->Localize(each.Title.Name), _localizer->Localize(each.Message.Name),
                        TimeSpan::FromDays(each.Days), defaultColor});
    collectTowns(list);
    collectProductionBonus(list);
    collectBossTowns(list);
    collectDailyBonus(list);
    collectChests(list);
    _service->Send(std::move(list));
}

void NotificationHandler::cancelNotifications() {
    _areSent = false;
    for (const DefaultNotification& each : defaultNotifications) _service->Cancel(each.Id);
    for (const int id :
         {ID_TOWN_FINISHED, ID_PRODUCTION_BONUS_EXPIRED, ID_BOSS_TOWN, ID_DAILY_BONUS, ID_BLUEPRINTS, ID_CHEST})
        _service->Cancel(id);
    _service->Clear();
}

void NotificationHandler::collectTowns(List& list) const {
    for (const TownData* town : _kingdom->GetTownDatas()) {
        const double seconds = _clock->SecondsUntil(town->TownBuildData.TimeTownBuildingIsFinished);
        if (seconds < 1 || town->IsBuilt()) continue;
        const std::string name = _localizer->Localize(town->Template->NameLocalisationKey);
        list.push_back(notificationOf(ID_TOWN_FINISHED, inWholeSeconds(seconds),
                                      _localizer->Localize("notification.townconstruction", name)));
    }
}

void NotificationHandler::collectProductionBonus(List& list) const {
    const double seconds = _clock->SecondsUntil(_bonus->BonusExpirationDate());
    if (seconds < 1) return;
    list.push_back(notificationOf(ID_PRODUCTION_BONUS_EXPIRED, inWholeSeconds(seconds),
                                  _localizer->Localize("notification.productionbonus", _bonus->ValueIfBonusActive())));
}

void NotificationHandler::collectBossTowns(List& list) const {
    for (BossTownData& town : _bossTowns->Data().Data()) {
        const double seconds = _clock->SecondsUntil(town.TimeOfReset());
        if (seconds <= 0 || !town.Active) return;
        const BossTownTemplate& texts = _bossTemplates->GetTemplateOf(town.BossTownType());
        list.push_back(notificationOf(ID_BOSS_TOWN, inWholeSeconds(seconds),
                                      _localizer->Localize(texts.ResetedPushNotificationLocalisationKey.Name)));
        if (seconds < _secondsBeforeBossTownReset) continue;
        const TimeSpan warning = inWholeSeconds(seconds - _secondsBeforeBossTownReset);
        list.push_back(notificationOf(ID_BOSS_TOWN, warning,
                                      _localizer->Localize(texts.ResetTimePushNotificationLocalisationKey.Name)));
        engine::LogWarning("Local Notification of Boss Town reset in " + ToText(warning.TotalSeconds()));
    }
}

void NotificationHandler::collectDailyBonus(List& list) const {
    TimeSpan delay = _clock->Today() + TimeSpan::FromHours(_hoursOfDailyBonusClaimableNotification) - _clock->Now();
    if (delay <= TimeSpan()) delay = delay + TimeSpan::FromDays(1);
    const engine::DateTime target = _clock->UtcNow() + delay;
    const auto qualifies = [&](const DailyBonusCard& card) {
        return card && !card->Expired && !card->IsComplete() && !card->DailyBonusClaimable &&
               card->ExpiresOn >= target && card->NextRewardOn < target;
    };
    const DailyBonusData& cards = _dailyCards->Data();
    if (std::ranges::any_of(cards.BoughtDailyBonusCards, qualifies) || qualifies(cards.MonthlyDailyBonusCard))
        list.push_back(notificationOf(ID_DAILY_BONUS, delay,
                                      _localizer->Localize("localNotification.dailyBonusClaimable.message")));
}

void NotificationHandler::collectChests(List& list) const {
    for (const auto& chest : *_chests->InventoryItems()) {
        if (!chest->Is(SFL::Inventory::InventoryItem::State::UNLOCKING)) continue;
        const std::string name = _localizer->Localize(chestNameKey(chest->ChestId()));
        list.push_back(notificationOf(ID_CHEST, chest->UnlockTimestamp() - _clock->UtcNow(),
                                      _localizer->Localize("localNotification.openChest.message", name)));
    }
}

VLNotification NotificationHandler::notificationOf(int id, TimeSpan delay, const std::string& message) const {
    return {id, _localizer->Localize("app.title"), message, delay, defaultColor};
}

void NotificationTester::OnEnabled() {
    _actions = _handler->OnNotificationAction.Subscribe([](const std::string& identifier) {
        if (identifier == "hello") engine::LogInfo("the action of a notification has arrived");
    });
}
