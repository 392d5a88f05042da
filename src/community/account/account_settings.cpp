/*
 * Lets the player read the account's id and PIN, copy them, or enter others. The credentials view
 * moves between two states: the first click asks a question, its OK unblocks the fields, and the
 * next click sends their contents to the login service. Cancel, or a canceled login, leads back to
 * the blocked state.
 */
#include "account_settings.hpp"

#include "backend/accounts/account_switch.hpp"
#include "engine/core/clipboard.hpp"
#include "foundation/quillop_config.hpp"
#include "profile/account_data.hpp"
#include "profile/public_profile.hpp"

static std::string withoutBlanks(std::string text) {
    // Removes spaces wherever they stand, so "12 34" becomes "1234", but keeps tabs and other
    // white space.
    std::erase(text, ' ');
    return text;
}

void AccountCredentialsView::Construct(LoginService& login, PopupHandler& popups) {
    _login = &login;
    _popups = &popups;
}

void AccountCredentialsView::OnEnabled() {
    _cancels = _login->OnCanceled.Subscribe({this, &AccountCredentialsView::Cancel});
    // Each opening starts blocked, even if the view was left with its fields unblocked.
    Cancel();
}

void AccountCredentialsView::ButtonClick() {
    if (_state == State::Unblocked) {
        _login->AttemptLogin({withoutBlanks(_userIdField->Text()), withoutBlanks(_pinField->Text())});
    } else if (!_question) {
        // While _question refers to a popup, further clicks do not open another.
        _question = &_popups->Create(_changeUserPopup);
        _question->OnOk.Add({this, &AccountCredentialsView::unblock});
        _question->StartInAnimation();
    }
}

void AccountCredentialsView::unblock() {
    enter(State::Unblocked);
    _userIdField->Focus();
}

void AccountCredentialsView::enter(State state) {
    _state = state;
    for (const auto& node : _whenBlocked) node->SetActive(state == State::Blocked);
    for (const auto& node : _whenUnblocked) node->SetActive(state == State::Unblocked);
}

void AccountSettingsView::Construct(AccountData& account, PlayerAliasViewModel& alias,
                                    SocialProfileBackendUpdater& updater) {
    _account = &account;
    _alias = &alias;
    _updater = &updater;
}

void AccountSettingsView::OnEnabled() {
    // This override replaces the one of the base class, so without this call the view would
    // neither reset nor hear of a canceled login.
    AccountCredentialsView::OnEnabled();
    _account->AccountSettingsOpened = true;
}

void AccountSettingsView::OnDisconnected(AliasType network) {
    if (network != _alias->AliasType()) return;
    // The type changes before the update, which is meant to send the new alias.
    _alias->SetAliasType(AliasType::Wheel);
    _updater->UpdateToBackend();
}

void AccountView::Construct(AccountData& account) { account.AccountViewOpened = true; }

void AccountText::Construct(const BackendUser& user, engine::Clipboard& clipboard) {
    _user = &user;
    _clipboard = &clipboard;
}

void AccountText::OnEnabled() {
    // An empty value leaves the label's text from the design. A value that changes later shows up
    // at the next enabling.
    if (!value().empty()) _text->SetText(value());
}

void AccountText::Copy() { _clipboard->SetText(value()); }

const std::string& UserIDText::value() const { return _user->UserId(); }

const std::string& UserPINText::value() const { return _user->CurrentPin(); }

void UserIDLocalizable::Construct(const engine::DeviceInfo& device) {
    _text->SetParameters(std::to_string(QuillopConfig::UserID(device)));
}
