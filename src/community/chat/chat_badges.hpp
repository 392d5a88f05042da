#pragma once
#include "chat_list.hpp"
#include "shell/views/views.hpp"

struct AccountData;

// Shows a badge on a tab if a message arrives in its room while another tab is open.
class ChatTabBadge : public engine::Component {
public:
    void Construct(WonderChatService& chat, const BackendUser& user);

private:
    void OnStart() override;
    void onMessage(const ChatItemArgs& message);
    void onViewChanged(ViewType shown);

    engine::Ref<ViewStack> _stack;
    engine::Ref<engine::Node> _badge;
    bool myChat = false;  // true: the player's own room is used, and roomName is ignored
    std::string roomName = "sfl";
    WonderChatService* _chat = nullptr;
    DESCRIBE(ChatTabBadge, (_stack, _badge, myChat, roomName))
};

// Stores when the last message arrived in the player's own room. At the start and after a lost connection it asks the
// server for the newest message.
class MyChatObserver : public engine::Object, public engine::Hooks {
public:
    MyChatObserver(WonderChatService& chat, const BackendUser& user, AccountData& account, const TimeSyncService& clock)
        : _chat(chat), _user(user), _account(account), _clock(clock) {}

private:
    void Initialize() override;
    void onMessage(const ChatItemArgs& message);
    void catchUp(const std::string& roomName);
    void onNewest(const std::vector<ChatItemArgs>& newest);

    WonderChatService& _chat;
    const BackendUser& _user;
    AccountData& _account;
    const TimeSyncService& _clock;
    engine::Subscription _messages, _rejoins;
};

// The chat tab of the account screen. It shows the player's own room, and stores when the player has last seen it.
class AccountChatView : public engine::Component {
public:
    void Construct(const BackendUser& user, AccountData& account, const TimeSyncService& clock);

private:
    void OnStart() override;
    void OnFrame(float) override;

    engine::Ref<AsyncScrollerChat> _list;
    const BackendUser* _user = nullptr;
    AccountData* _account = nullptr;
    const TimeSyncService* _clock = nullptr;
    DESCRIBE(AccountChatView, (_list))
};
