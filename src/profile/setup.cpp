#include "setup.hpp"

#include "account_data.hpp"
#include "account_screen.hpp"
#include "alias_editor.hpp"
#include "backend/endpoints/auth_backend.hpp"
#include "backend/save/deeds.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/design/register.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/label.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "player_displays.hpp"
#include "profile_data.hpp"
#include "public_profile.hpp"
#include "shell/texts/localizer.hpp"
#include "shop/rewards.hpp"
#include "shop/unlocked_data.hpp"
#include "toolkit/lists/wheels.hpp"
#include "toolkit/pictures/player_picture.hpp"

void profile::Bind(engine::Container& base) {
    base.Instance(base.Get<UserData>().Member<AccountData>("Account"));
    BindAll<SocialProfileFacebook, SocialProfileGoogle, PlayerAliasRepository, PlayerAliasViewModel>(base);
    BindAll<SocialConnectsService, SocialProfileBackendUpdater, OpenPlayerProfileSignal>(base);
}

void profile::Register(engine::Design& design) {
    design.Register<AccountNotification, AccountNameView, AliasViewControl, AliasSourceRow>();
    design.Register<PlayerNameDisplay, PlayerPortraitDisplay, KingdomLevelDisplay>();
}
