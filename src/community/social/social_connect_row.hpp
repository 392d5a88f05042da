/*
 * Declares a settings row that shows whether a social profile is linked and lets the player link
 * or unlink it. The login service does the work; the row reports each step as an event with its
 * alias type.
 */
#pragma once
#include "engine/core/node.hpp"
#include "profile/alias.hpp"

namespace engine {
class Label;
}
class PlayerPicture;
class SocialLogin;
class SocialLoginFacebook;
class SocialLoginGoogle;

// The row of one social network in the settings: its two buttons, and the name and picture of the linked profile.
class SocialConnectViewControl : public engine::Component {
public:
    // Must run first, because the other methods use _socialLogin without a null test.
    void Construct(SocialLoginFacebook& facebook, SocialLoginGoogle& google);

    // Connect and Disconnect do nothing while the service is busy or when the wanted state is
    // already reached.
    void Connect();
    void Disconnect();
    void Refresh();

    engine::Event<AliasType> OnConnectButton, OnSuccessfulLogin, OnDisconnect;

private:
    void OnStart() override;
    void onLoginSuccess() { OnSuccessfulLogin(_aliasType); }
    void onLogout() { OnDisconnect(_aliasType); }

    // Read in Construct to choose the service and later sent with each event.
    AliasType _aliasType = AliasType::Facebook;
    engine::Ref<engine::Node> _inactive, _active, _loadingOverlay;
    engine::Ref<PlayerPicture> _image;
    engine::Ref<engine::Label> _textbox;
    SocialLogin* _socialLogin = nullptr;
    DESCRIBE(SocialConnectViewControl, (_aliasType, _inactive, _active, _loadingOverlay, _image, _textbox, Connect,
                                        Disconnect, OnConnectButton, OnSuccessfulLogin, OnDisconnect))
};
