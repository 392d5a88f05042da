#pragma once
#include "backend/accounts/account_switch.hpp"
#include "backend/connection.hpp"
#include "backend/save/save_syncer.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/ui/show_hide.hpp"
#include "shell/views/account_key.hpp"

// Shows a part of the interface while a subclass wants it to be visible.
class WatchingView : public engine::Component {
protected:
    void showWhile(const Observable<bool>& holds) { _holds = &holds; }
    virtual void adapt() { _view->SetVisible(*_holds); }

private:
    void OnCreated() override { Keep(_holds->Watch({this, &WatchingView::adapt})); }

    const Observable<bool>* _holds = nullptr;
    engine::Ref<engine::ShowHide> _view;
    DESCRIBE(WatchingView, (_view))
};

// Shown while the game asks the server for the time.
class SyncTimeView : public WatchingView {
public:
    void Construct(TimeSyncService& clock) { showWhile(clock.IsSyncing); }
    DESCRIBE(SyncTimeView, (), WatchingView)
};

// Shown while the game checks, after a long pause, whether the player has played on another device.
class SaveSyncOverlay : public WatchingView {
public:
    void Construct(SaveSyncer& syncer) { showWhile(syncer.IsChecking); }
    DESCRIBE(SaveSyncOverlay, (), WatchingView)
};

// Shown while the device has no network, or while the server does not answer.
class ConnectionView : public WatchingView {
public:
    enum class Trouble { NoConnection, Maintenance };
    BOOST_DESCRIBE_NESTED_ENUM(Trouble, NoConnection, Maintenance)

    void Construct(Connection& connection) {
        _changes = connection.OnConnectivityChange.Subscribe({this, &ConnectionView::judge});
        judge({connection.IsConnected(), connection.IsServerReachable()});
        showWhile(_isInTrouble);
    }

private:
    void judge(const ConnectivityChangedEventArgs& now) {
        _isInTrouble =
            _shownFor == Trouble::NoConnection ? !now.IsConnected : now.IsConnected && !now.IsServerReachable;
    }

    Trouble _shownFor = Trouble::NoConnection;
    Observable<bool> _isInTrouble;
    engine::Subscription _changes;
    DESCRIBE(ConnectionView, (_shownFor), WatchingView)
};

// Shown until the player has chosen between the account of this device and the one in the cloud.
class SocialSaveAccountChangeUserPopup : public WatchingView {
public:
    void Construct(SocialBackendUserDifferenceHandler& handler, const BackendUser& user, const SocialUser& social) {
        _handler = &handler;
        _user = &user;
        _social = &social;
        showWhile(handler.IsAsking);
    }
    void OkButtonCallback() { _handler->AdoptCloudAccount(); }
    void CloseButtonCallback() { _handler->KeepDeviceAccount(); }

private:
    void adapt() override {
        if (_handler->IsAsking) {
            _thisOne->Show(_user->Account());
            _theOther->Show(**_social->SocialBackendUser);
        }
        WatchingView::adapt();
    }

    engine::Ref<AccountKey> _thisOne, _theOther;
    SocialBackendUserDifferenceHandler* _handler = nullptr;
    const BackendUser* _user = nullptr;
    const SocialUser* _social = nullptr;
    DESCRIBE(SocialSaveAccountChangeUserPopup, (_thisOne, _theOther, OkButtonCallback, CloseButtonCallback),
             WatchingView)
};

// Shown after the account in the cloud could not be opened, until the player has confirmed it.
class SocialSaveAccountFailedPopup : public WatchingView {
public:
    void Construct(SocialBackendUserDifferenceHandler& handler) { showWhile((_handler = &handler)->HasFailed); }
    void Confirm() { _handler->HasFailed = false; }

private:
    SocialBackendUserDifferenceHandler* _handler = nullptr;
    DESCRIBE(SocialSaveAccountFailedPopup, (Confirm), WatchingView)
};
