#pragma once
#include "chat_service.hpp"
#include "toolkit/lists/paged_list.hpp"

namespace engine {
class Image;
class Label;
class Screen;
class ShowHide;
class Timeline;
}
class Localize;
struct OpenPlayerProfileSignal;
class PlayerPicture;

// Shows a message in one of four ways (see CompositeChatItem). Each of its parts is optional.
class AsyncScrollerChatItem : public engine::Component {
public:
    void Init(const ChatItemArgs& value);

private:
    std::optional<engine::Ref<PlayerPicture>> _avatar;
    std::optional<engine::Ref<engine::Label>> _name, _message;
    std::optional<engine::Ref<Localize>> _date;
    std::optional<engine::Ref<engine::Image>> _emoji;
    DESCRIBE(AsyncScrollerChatItem, (_avatar, _name, _message, _date, _emoji))
};

// A row of the chat. It has four views, of which one is shown: for the player's own messages or those of others, and
// for texts or emojis.
class CompositeChatItem : public AsyncItem<ChatItemArgs> {
public:
    void AvatarClickedCallback() { OnChatAvatarClicked(std::string(Value().MessengerId)); }
    void PlayArrival();

    engine::Event<std::string> OnChatAvatarClicked;

private:
    void show(const ChatItemArgs& value) override;

    engine::Ref<AsyncScrollerChatItem> _ownText, _otherText, _ownEmoji, _otherEmoji;
    engine::Ref<engine::Timeline> _arrival;
    DESCRIBE(CompositeChatItem, (_ownText, _otherText, _ownEmoji, _otherEmoji, _arrival, AvatarClickedCallback))
};

// The messages of a room, the newest first. Older messages are loaded page by page, new ones are added when they
// arrive.
class AsyncScrollerChat : public VerticalAsyncScroller<ChatItemArgs> {
public:
    enum class ProfileChatHandling { None, Delegate, Popup };  // what happens when the player taps on a portrait
    BOOST_DESCRIBE_NESTED_ENUM(ProfileChatHandling, None, Delegate, Popup)

    void Construct(WonderChatService& chat, const OpenPlayerProfileSignal& openProfile, engine::Screen& screen);

    const std::string& RoomName() const { return _roomName; }
    void SetRoomName(const std::string& roomName);
    engine::DateTime TimestampForIndex(int startIndex) const;  // a moment before the message that precedes `startIndex`
    bool Has(const ChatItemArgs& message) const;

    engine::Event<std::string> OnChatAvatarClicked;
    engine::Event<> OnOthersMessage;  // raised when a message of another player has arrived
    engine::Event<> OnNewestShown;    // raised when a message has arrived and the player can see it

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame(float seconds) override;
    void onRowCreated(AsyncRow& row) override;
    void onMessage(const ChatItemArgs& message);
    void onRejoined(const std::string& roomName);
    void onAvatarClicked(const std::string& userId);

    std::string _roomName = "sfl";  // empty: nothing is loaded until SetRoomName is called
    ProfileChatHandling _profileChatHandling = ProfileChatHandling::Popup;
    WonderChatService* _chat = nullptr;
    const OpenPlayerProfileSignal* _openProfile = nullptr;
    engine::Screen* _screen = nullptr;
    engine::Ref<CompositeChatItem> _firstNewRow;
    bool _mayLackMessages = false;  // true if messages may have arrived while there was no connection
    std::vector<engine::Subscription> _listening;
    DESCRIBE(AsyncScrollerChat, (_roomName, _profileChatHandling, OnOthersMessage, OnNewestShown),
             VerticalAsyncScroller<ChatItemArgs>)
};

// Loads the pages of a chat list. Messages that are already in the list are left out.
class AsyncChatLoader : public AsyncLoader<ChatItemArgs> {
public:
    void Construct(WonderChatService& chat) { _chat = &chat; }
    void LoadItems(int startIndex, int number, engine::Callback<std::vector<ChatItemArgs>> loadingSucceeded,
                   engine::Callback<> loadingFailed) override;

private:
    engine::Ref<AsyncScrollerChat> _list;
    WonderChatService* _chat = nullptr;
    DESCRIBE(AsyncChatLoader, (_list))
};

// Shows a button while the newest messages are scrolled out of sight.
class ChatDownButton : public engine::Component {
    void OnFrame(float) override;

    engine::Ref<AsyncScrollerChat> _list;
    engine::Ref<engine::ShowHide> _button;
    float _offset = 150;
    DESCRIBE(ChatDownButton, (_list, _button, _offset))
};
