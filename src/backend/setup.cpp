#include "setup.hpp"

#include "accounts/account_switch.hpp"
#include "connection.hpp"
#include "endpoints/chat_backend.hpp"
#include "engine/application.hpp"
#include "engine/device_info.hpp"
#include "engine/net/http.hpp"
#include "engine/preferences.hpp"
#include "engine/secrets.hpp"
#include "engine/world.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/restart.hpp"
#include "save/older_save.hpp"
#include "save/remote_match_repository.hpp"
#include "save/save_game_loader.hpp"
#include "save/save_syncer.hpp"
#include "time_sync_service.hpp"

template <class... Services> static void bindAll(engine::Container& context) { (context.Single<Services>(), ...); }

void BindBackend(engine::Container& context) {
    bindAll<RequestHandler, Connection, TimeSyncService>(context);
    bindAll<AuthBackend, SocialBackend, TimeBackend, VersionInfoService, SaveGameService, MatchBackend,
            MatchFindingService, MatchManagementService, SeasonBackend, ChatConfigBackend>(context);
    bindAll<ProtectedPreferences, JWTUtil, BackendUser, BackendUserService, DeviceIdHandler, AuthenticationService,
            PlayerAuthenticator, LoginService>(context);
    bindAll<SocialUser, SocialService, SocialBackendUserSaver, SocialBackendUserDifferenceHandler>(context);
    bindAll<SaveGameLoader, SaveLoadService, RemoteMatchRepository>(context);
    context.Single<RemoteSaveLoadService, IDataRepository>();
}

void BindSaving(engine::Container& context) {
    bindAll<SaveProcessStartedSignal, SaveProcessFinishedSignal, DataSaveHandler, SaveSyncer>(context);
}
