#pragma once
#include "account_data.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/views/views.hpp"

namespace engine {
class Label;
}
class KingdomData;
class PlayerAliasViewModel;
class PlayerPicture;
class SocialProfileBackendUpdater;

// The badge of a tab of the account screen, or of the whole screen. It is shown while one of its tabs has something
// new.
class AccountNotification : public MenuNotification {
public:
    void Construct(const AccountData& account);
    bool ShouldShowNotification() override;

private:
    bool hasNews(ViewType tab) const;

    std::vector<ViewType> _tabs;
    const AccountData* _account = nullptr;
    DESCRIBE(AccountNotification, (_tabs), MenuNotification)
};

// The name tab. It shows the player's name and portrait, or the editor: on request, and while the player has no name.
class AccountNameView : public engine::Component {
public:
    void Construct(PlayerAliasViewModel& alias, AccountData& account, SocialProfileBackendUpdater& updater,
                   const ViewService& views, const KingdomData& kingdom);

    void Edit();
    void Done();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void showAlias();
    void showLevel();
    void setEditing(bool isEditing);

    engine::Ref<PlayerPicture> _avatar;
    engine::Ref<engine::Label> _name, _kingdomLevel;
    engine::Ref<engine::Node> _nameDisplay, _nameChange;
    PlayerAliasViewModel* _alias = nullptr;
    AccountData* _account = nullptr;
    SocialProfileBackendUpdater* _updater = nullptr;
    const ViewService* _views = nullptr;
    const KingdomData* _kingdom = nullptr;
    bool _isEditing = false;
    bool _wasAliasUnset = false;  // whether the player had no name when the editing began
    engine::Subscription _aliasChanges, _levelChanges;
    DESCRIBE(AccountNameView, (_avatar, _name, _kingdomLevel, _nameDisplay, _nameChange, Edit, Done))
};
