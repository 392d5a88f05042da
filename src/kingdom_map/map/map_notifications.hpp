#pragma once
#include "shell/scenes/scene_data.hpp"
#include "toolkit/notifications/column.hpp"

// The notification column of the map. It ignores requests for regions other than the one in view.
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
