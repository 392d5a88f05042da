#pragma once
#include "account_popups.hpp"
#include "engine/ui/text_input.hpp"
#include "profile/alias.hpp"
#include "shell/texts/localize.hpp"

namespace engine {
class Clipboard;
class DeviceInfo;
}
struct AccountData;
class BackendUser;
class SocialProfileBackendUpdater;

// Shows the id and the PIN of the account. The player can replace them by those of another account, in order to switch
// to it.
class AccountCredentialsView : public engine::Component {
public:
    void Construct(LoginService& login, PopupHandler& popups);

    void ButtonClick();
    void Cancel() { enter(State::Blocked); }

protected:
    void OnEnabled() override;

private:
    enum class State { Blocked, Unblocked };
    void OnDisabled() override { _cancels.End(); }
    void unblock();
    void enter(State state);

    engine::Ref<engine::TextInput> _userIdField, _pinField;
    std::vector<engine::Ref<engine::Node>> _whenBlocked, _whenUnblocked;
    engine::Template<AccountPopup> _changeUserPopup;
    State _state = State::Blocked;
    engine::Ref<AccountPopup> _question;
    LoginService* _login = nullptr;
    PopupHandler* _popups = nullptr;
    engine::Subscription _cancels;
    DESCRIBE(AccountCredentialsView,
             (_userIdField, _pinField, _whenBlocked, _whenUnblocked, _changeUserPopup, ButtonClick, Cancel))
};

// The settings tab of the account screen.
class AccountSettingsView : public AccountCredentialsView {
public:
    void Construct(AccountData& account, PlayerAliasViewModel& alias, SocialProfileBackendUpdater& updater);

    // If the player's alias is from that network, it is replaced by the one from the alias editor.
    void OnDisconnected(AliasType network);

private:
    void OnEnabled() override;

    AccountData* _account = nullptr;
    PlayerAliasViewModel* _alias = nullptr;
    SocialProfileBackendUpdater* _updater = nullptr;
    DESCRIBE(AccountSettingsView, (OnDisconnected), AccountCredentialsView)
};

// The settings of an account screen without tabs.
class AccountView : public AccountCredentialsView {
public:
    void Construct(AccountData& account);

private:
    DESCRIBE(AccountView, (), AccountCredentialsView)
};

// Shows a value of the account. Copy puts it on the clipboard.
class AccountText : public engine::Component {
public:
    void Construct(const BackendUser& user, engine::Clipboard& clipboard);
    void Copy();

protected:
    const BackendUser* _user = nullptr;

private:
    virtual const std::string& value() const = 0;
    void OnEnabled() override;

    engine::Ref<engine::Label> _text;
    engine::Clipboard* _clipboard = nullptr;
    DESCRIBE(AccountText, (_text, Copy))
};

class UserIDText : public AccountText {
    const std::string& value() const override;
    DESCRIBE(UserIDText, (), AccountText)
};

class UserPINText : public AccountText {
    const std::string& value() const override;
    DESCRIBE(UserPINText, (), AccountText)
};

// Shows the id by which the publisher's services know the player, as a part of a text.
class UserIDLocalizable : public engine::Component {
public:
    void Construct(const engine::DeviceInfo& device);

private:
    engine::Ref<Localize> _text;
    DESCRIBE(UserIDLocalizable, (_text))
};
