#include "setup.hpp"

#include "account_data.hpp"
#include "backend/endpoints/auth_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/bind_all.hpp"
#include "profile_data.hpp"
#include "public_profile.hpp"
#include "shell/texts/localizer.hpp"
#include "shop/rewards.hpp"

void BindProfile(engine::Container& base) {
    base.Instance(base.Get<UserData>().Member<AccountData>("Account"));
    BindAll<SocialProfileFacebook, SocialProfileGoogle, PlayerAliasRepository, PlayerAliasViewModel>(base);
    BindAll<UnlockedDataRepository, UnlockedDataService>(base);
    BindAll<SocialConnectsService, SocialProfileBackendUpdater, OpenPlayerProfileSignal>(base);
}
