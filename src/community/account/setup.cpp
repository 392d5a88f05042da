/*
 * Connects the account module to the engine in two steps: Register makes its component and
 * settings types known to the design, and Bind puts the login classes into the container.
 * SocialNetworkSettings takes part in both, as a registered type and as a bound asset.
 */
#include "setup.hpp"

#include "account_settings.hpp"
#include "backend/accounts/account_switch.hpp"
#include "backend/accounts/store_variants.hpp"
#include "community/social/social_connect_row.hpp"
#include "community/social/social_login.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/restart.hpp"
#include "profile/account_data.hpp"
#include "shell/views/common_popups.hpp"
#include "toolkit/pictures/player_picture.hpp"

void community::account::Register(engine::Design& design) {
    design.Register<AccountPopup, SocialConnectRestartPopup, LoginServiceView, SocialConnectViewControl>();
    design.Register<AccountSettingsView, UserIDText, UserPINText, UserIDLocalizable>();
    design.Register<SocialNetworkSettings>();
    // AccountView is kept out of the lists above, so content that uses it depends on what
    // RegisterForDevelopment makes available.
    design.RegisterForDevelopment<AccountView>();
}

void community::account::Bind(engine::Container& base) {
    base.Asset<SocialNetworkSettings>("SocialNetworkSettings");
    BindAll<FBLogin, GoogleLogin, SocialLoginServices, SocialLoginFacebook, SocialLoginGoogle>(base);
}
