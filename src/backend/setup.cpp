/*
 * Registers the backend's services in one container, by group: connection and clock, server
 * endpoints, accounts, social users and save games. The groups need each other: TimeSyncService in
 * the first call takes the TimeBackend of the second, and UnsentSave in the save group takes the
 * BackendUser of the accounts group. A type removed from one list can therefore break the
 * construction of a type in another.
 */
#include "setup.hpp"

#include "accounts/account_switch.hpp"
#include "accounts/auth_service.hpp"
#include "connection.hpp"
#include "endpoints/chat_backend.hpp"
#include "endpoints/match_backend.hpp"
#include "endpoints/season_backend.hpp"
#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/secrets.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/restart.hpp"
#include "modules/admin_service.hpp"
#include "save/older_save.hpp"
#include "save/remote_match_repository.hpp"
#include "save/save_game_loader.hpp"
#include "save/save_syncer.hpp"
#include "time_sync_service.hpp"

void backend::Bind(engine::Container& context) {
    BindAll<RequestHandler, Connection, TimeSyncService>(context);
    BindAll<AuthBackend, SocialBackend, TimeBackend, VersionInfoService, SaveGameService, MatchBackend,
            MatchFindingService, MatchManagementService, SeasonBackend, ChatConfigBackend, AdminService>(context);
    BindAll<ProtectedPreferences, JWTUtil, BackendUser, BackendUserService, DeviceIdHandler, AuthenticationService,
            AuthService, PlayerAuthenticator, AccountSwitch, LoginService>(context);
    BindAll<SocialUser, SocialService, SocialBackendUserSaver, SocialBackendUserDifferenceHandler>(context);
    BindAll<UnsentSave, SaveGameLoader, LocalDataRepository, SaveLoadService, RemoteMatchRepository>(context);
    // Names IDataRepository along with the class, so this type cannot go into the plain lists
    // above. SaveSyncer takes it by its own type.
    context.Single<RemoteSaveLoadService, IDataRepository>();
}
