/*
 * Registers the account screen's types with the design in RegisterAccount, and binds the login
 * classes to a container in BindAccount. Both are free functions outside any namespace, and each
 * passes its types on as template arguments.
 */
#include "engine/design/register.hpp"

#include "account_settings.hpp"
#include "backend/accounts/account_switch.hpp"
#include "backend/accounts/store_variants.hpp"
#include "community/social/social_connect_row.hpp"
#include "community/social/social_login.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/core/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/restart.hpp"
#include "profile/account_data.hpp"
#include "setup.hpp"
#include "shell/views/common_popups.hpp"
#include "toolkit/pictures/player_picture.hpp"

void RegisterAccount(engine::Design& design) {
    design.Register<AccountPopup, SocialConnectRestartPopup, LoginServiceView, SocialConnectViewControl>();
    // UserIDText and UserPINText stand for their base AccountText, which cannot be instantiated
    // because its value() is pure virtual.
    design.Register<AccountSettingsView, AccountView, UserIDText, UserPINText, UserIDLocalizable>();
    design.Register<SteamManagerInstaller, SocialNetworkSettings>();
}

void BindAccount(engine::Container& base) {
    BindAll<FBLogin, GoogleLogin, SocialLoginServices, SocialLoginFacebook, SocialLoginGoogle>(base);
}
