/*
 * Tracks unread chat messages in two ways: a badge on a tab, and two times in the account data.
 * The badge lives only in the view and reacts to arriving messages and tab changes. For the
 * player's own room, the observer records the time of the newest message, while the open chat view
 * keeps moving the last opened time past it.
 */
#include "chat_badges.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/time_sync_service.hpp"
#include "profile/account_data.hpp"

void ChatTabBadge::Construct(WonderChatService& chat, const BackendUser& user) {
    _chat = &chat;
    // Replacing the name here lets onMessage use the same comparison for public rooms and the
    // player's own.
    if (myChat) roomName = user.UserId();
}

void ChatTabBadge::OnStart() {
    _badge->SetActive(false);
    Keep(_chat->OnMessageReceived.Subscribe({this, &ChatTabBadge::onMessage}));
    Keep(_stack->OnChange.Subscribe({this, &ChatTabBadge::onViewChanged}));
}

void ChatTabBadge::onMessage(const ChatItemArgs& message) {
    if (message.RoomName == roomName && _stack->GetActiveViewType() != ViewType::ChatTab) _badge->SetActive(true);
}

void ChatTabBadge::onViewChanged(ViewType shown) {
    if (shown == ViewType::ChatTab) _badge->SetActive(false);
}

void MyChatObserver::Initialize() {
    _messages = _chat.OnMessageReceived.Subscribe({this, &MyChatObserver::onMessage});
    _rejoins = _chat.OnRoomRejoined.Subscribe({this, &MyChatObserver::catchUp});
    _clock.Limit(_account.NewestChatMessage);
    _clock.Limit(_account.LastTimeChatOpened);
    // Called after subscribing, so a message that arrives during the request is not missed.
    catchUp(_user.UserId());
}

void MyChatObserver::onMessage(const ChatItemArgs& message) {
    // The arrival time on the game's clock is stored here, whereas onNewest uses the time stamp of
    // the message.
    if (message.RoomName == _user.UserId()) _account.NewestChatMessage = _clock.UtcNow();
}

void MyChatObserver::catchUp(const std::string& roomName) {
    if (roomName == _user.UserId()) _chat.GetNewestMessages(1, {this, &MyChatObserver::onNewest}, {}, roomName);
}

void MyChatObserver::onNewest(const std::vector<ChatItemArgs>& newest) {
    if (newest.empty()) return;
    // The maximum keeps a late answer from replacing the time of a message that arrived while the
    // request was running.
    _account.NewestChatMessage = std::max(*_account.NewestChatMessage, newest.front().TimeStamp);
}

void AccountChatView::Construct(const BackendUser& user, AccountData& account, const TimeSyncService& clock) {
    _user = &user;
    _account = &account;
    _clock = &clock;
}

void AccountChatView::OnStart() { _list->SetRoomName(_user->UserId()); }

// Two cases need this maximum: a message that arrives in the same frame, and a message with a later time because the
// clock was set back. Both count as seen.
void AccountChatView::OnFrame(float) {
    // The added unit makes the result strictly later than the newest message: with the clock at
    // 990 and the newest message at 1000, 1001 is stored.
    _account->LastTimeChatOpened = std::max(_clock->UtcNow(), *_account->NewestChatMessage) + engine::TimeSpan{1};
}
