#pragma once
#include "shell/menu/notifications.hpp"
#include "shell/scenes/scene_data.hpp"
#include "toolkit/notifications/column.hpp"

class KingdomData;
class MainMenuHandler;
class MessagingService;
class RegionTownsService;
class UnlockConditionsTemplateRepository;

// The badge of the menu's entry for the map: counts the towns that can be founded or opened there.
class MapNotification : public MenuNotification {
public:
    void Construct(const KingdomData& kingdom, const RegionTownsService& towns, const MainMenuHandler& menu,
                   UnlockConditionsTemplateRepository& unlocks, MessagingService& messages);
    bool ShouldShowNotification() override { return count() > 0; }

private:
    int count() override;

    const KingdomData* _kingdom = nullptr;
    const RegionTownsService* _towns = nullptr;
    const MainMenuHandler* _menu = nullptr;
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    std::vector<engine::Subscription> _occasions;
    DESCRIBE(MapNotification, (), MenuNotification)
};

// The notification column of the map. It passes over requests for other regions than the one in view.
class RegionViewNotificationContainerViewModel : public NotificationContainerViewModel {
public:
    void Construct(LoadedScenesDataRepository& loaded) { _loaded = &loaded.Data(); }

private:
    bool isNotificationDataValid(const NotificationData& request) const override {
        const int region = _loaded->CurrentRegionLocationID;
        return NotificationContainerViewModel::isNotificationDataValid(request) &&
               request.RegionContentName.value_or(region) == region;
    }

    const LoadedScenesData* _loaded = nullptr;
    DESCRIBE(RegionViewNotificationContainerViewModel, (), NotificationContainerViewModel)
};
