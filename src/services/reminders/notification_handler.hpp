#pragma once
#include "engine/core/node.hpp"
#include "notification_service.hpp"
#include "shell/texts/localizer.hpp"

namespace engine {
class Application;
}
namespace SFL::Inventory {
class ClashInventoryData;
}
class BossTownDataRepository;
class BossTownTemplates;
class KingdomData;
class ProductionBonusService;
struct DailyBonusDataRepository;

// When the player leaves the game, it schedules notifications on the device about everything that will be ready. When
// the player returns, it cancels them.
class NotificationHandler : public engine::Component {
public:
    static constexpr int ID_PRODUCTION_BONUS_EXPIRED = 6;
    static constexpr int ID_TOWN_FINISHED = 7;
    static constexpr int ID_BOSS_TOWN = 8;
    static constexpr int ID_DAILY_BONUS = 9;
    static constexpr int ID_BLUEPRINTS = 10;
    static constexpr int ID_CHEST = 11;

    void Construct(NotificationService& service, engine::Application& application, const Localizer& localizer,
                   const TimeSyncService& clock, const ProductionBonusService& bonus, const KingdomData& kingdom,
                   BossTownDataRepository& bossTowns, const BossTownTemplates& bossTemplates,
                   DailyBonusDataRepository& dailyCards, SFL::Inventory::ClashInventoryData& chests);

    void OnAction(const std::string& identifier) { OnNotificationAction(identifier); }
    engine::Event<std::string> OnNotificationAction;

private:
    struct DefaultNotification {
        int Id = 0;
        TextId Title{"app.title"};
        TextId Message;
        double Days = 0;
        DESCRIBE(DefaultNotification, (Id, Title, Message, Days))
    };
    using List = std::vector<VLNotification>;

    void OnStart() override;
    void onPaused(bool isPaused);
    void sendNotifications();
    void cancelNotifications();

    void collectTowns(List& list) const;
    void collectProductionBonus(List& list) const;
    void collectBossTowns(List& list) const;
    void collectDailyBonus(List& list) const;
    void collectChests(List& list) const;
    VLNotification notificationOf(int id, engine::TimeSpan delay, const std::string& message) const;

    engine::Colour defaultColor;
    std::vector<DefaultNotification> defaultNotifications;
    double _secondsBeforeBossTownReset = 3600;
    float _hoursOfDailyBonusClaimableNotification = 9;

    NotificationService* _service = nullptr;
    engine::Application* _application = nullptr;
    const Localizer* _localizer = nullptr;
    const TimeSyncService* _clock = nullptr;
    const ProductionBonusService* _bonus = nullptr;
    const KingdomData* _kingdom = nullptr;
    BossTownDataRepository* _bossTowns = nullptr;
    const BossTownTemplates* _bossTemplates = nullptr;
    DailyBonusDataRepository* _dailyCards = nullptr;
    SFL::Inventory::ClashInventoryData* _chests = nullptr;
    bool _areSent = false;
    DESCRIBE(NotificationHandler,
             (defaultColor, defaultNotifications, _secondsBeforeBossTownReset, _hoursOfDailyBonusClaimableNotification))
};

// Logs the action "hello" of a notification. For developers who test such actions.
class NotificationTester : public engine::Component {
    void OnEnabled() override;
    void OnDisabled() override { _actions.End(); }

    engine::Ref<NotificationHandler> _handler;
    engine::Subscription _actions;
    DESCRIBE(NotificationTester, (_handler))
};
