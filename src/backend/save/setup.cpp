/*
 * Registers the signals and services that save the game in one context. SaveSyncer also takes
 * services that backend::Bind registers, such as RemoteSaveLoadService and TimeSyncService, so the
 * context must provide those too.
 */
#include "setup.hpp"

#include "backend/connection.hpp"
#include "backend/time_sync_service.hpp"
#include "deeds.hpp"
#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/restart.hpp"
#include "save_syncer.hpp"

void backend::save::Bind(engine::Container& context) {
    BindAll<SaveProcessStartedSignal, SaveProcessFinishedSignal, DataSaveHandler, SaveSyncer, DeedsDataRepository,
            DeedService>(context);
}
