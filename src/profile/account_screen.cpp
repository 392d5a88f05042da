#include "account_screen.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/ui/label.hpp"
#include "public_profile.hpp"
#include "toolkit/pictures/player_picture.hpp"

void AccountNotification::Construct(const AccountData& account) {
    _account = &account;
    const engine::Callback<> onChange{this, &MenuNotification::update};
    Keep(account.AccountViewOpened.Subscribe(onChange));
    Keep(account.AccountSettingsOpened.Subscribe(onChange));
    Keep(account.LastTimeChatOpened.Subscribe(onChange));
    Keep(account.NewestChatMessage.Subscribe(onChange));
}

bool AccountNotification::ShouldShowNotification() {
    return std::ranges::any_of(_tabs, [this](ViewType tab) { return hasNews(tab); });
}

bool AccountNotification::hasNews(ViewType tab) const {
    if (tab == ViewType::AccountTab_Name) return !_account->AccountViewOpened;
    if (tab == ViewType::AccountTab_Settings) return !_account->AccountSettingsOpened;
    return tab == ViewType::AccountTab_Chat && _account->HasUnreadChat();
}

void AccountNameView::Construct(PlayerAliasViewModel& alias, AccountData& account, SocialProfileBackendUpdater& updater,
                                const ViewService& views, const KingdomData& kingdom) {
    _alias = &alias;
    _account = &account;
    _updater = &updater;
    _views = &views;
    _kingdom = &kingdom;
}

void AccountNameView::OnEnabled() {
    _account->AccountViewOpened = true;
    _aliasChanges = _alias->Watch({this, &AccountNameView::showAlias});
    _levelChanges = _kingdom->Level.Watch({this, &AccountNameView::showLevel});
    if (!_alias->HasAlias()) Edit();
}

void AccountNameView::OnDisabled() {
    _aliasChanges.End();
    _levelChanges.End();
    if (_isEditing) _updater->UpdateToBackend();
}

void AccountNameView::showAlias() {
    _avatar->ShowSource(_alias->Image());
    _name->SetText(_alias->PlayerName());
}

void AccountNameView::showLevel() { _kingdomLevel->SetText(std::to_string(*_kingdom->Level)); }

void AccountNameView::Edit() {
    _wasAliasUnset = !_alias->HasAlias();
    setEditing(true);
}

void AccountNameView::Done() {
    if (!_isEditing) return;
    if (!_alias->HasAlias()) _alias->InitDefault();
    setEditing(false);
    _updater->UpdateToBackend();
    // If the player was sent here to choose a name, the screen closes afterwards and shows the place that needed the
    // name.
    if (!std::exchange(_wasAliasUnset, false)) return;
    _alias->OnFirstChosen();
    if (_views->IsStackRegistered(ViewStackType::ScreenStack)) _views->GetStack(ViewStackType::ScreenStack).Back();
}

void AccountNameView::setEditing(bool isEditing) {
    _isEditing = isEditing;
    _nameDisplay->SetActive(!isEditing);
    _nameChange->SetActive(isEditing);
}
