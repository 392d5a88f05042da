#include "military_data.hpp"

#include "backend/time_sync_service.hpp"

void MilitaryDataRepository::LoadDataSpecific() {
    if (loadStored()) _clock.Limit(_data->LastTimeOfflineFightsChecked);
    else _data.emplace().LastTimeOfflineFightsChecked = _clock.UtcNow();
}
