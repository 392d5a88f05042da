#pragma once
#include "chat_list.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/lists/scenic_list.hpp"

class CommonPopups;
class NavigationService;

// A phrase that the player can send, with its text in the player's language.
struct ChatPhrase {
    std::string Id, Text;
};

class MessageItem : public ScenicListItem<ChatPhrase> {
    void onSet(const ChatPhrase& phrase) override;

    engine::Ref<engine::Label> _text;
    DESCRIBE(MessageItem, (_text), ScenicListItem<ChatPhrase>)
};

class EmojiItem : public ScenicListItem<EmojiData> {
    void onSet(const EmojiData& emoji) override;

    engine::Ref<engine::Image> _image;
    DESCRIBE(EmojiItem, (_image), ScenicListItem<EmojiData>)
};

// The phrases that can be sent in a room. If several phrases have the same text, only the last one's id is used.
class Messages : public ScenicList<ChatPhrase> {
public:
    void Construct(const ConfigService& config, const Localizer& texts);
    void Init(const std::string& roomName);

private:
    const ConfigService* _config = nullptr;
    const Localizer* _texts = nullptr;
    DESCRIBE(Messages, (), ScenicList<ChatPhrase>)
};

class Emojis : public ScenicList<EmojiData> {
public:
    void Construct(const EmojiDatabase& emojis) { _emojis = &emojis; }
    void Init() { Add(_emojis->Emojis); }

private:
    const EmojiDatabase* _emojis = nullptr;
    DESCRIBE(Emojis, (), ScenicList<EmojiData>)
};

// A popup in which the player chooses a phrase or an emoji. It closes after the choice.
class ChatPicker : public PopupViewModel {
public:
    void Construct(const PlayerAliasViewModel& alias) { _alias = &alias; }
    void Init(const std::string& roomName);

    engine::Event<std::string> OnSelectMessage, OnSelectEmoji;  // both pass the id

private:
    void showPlayer();
    void choose(const engine::Event<std::string>& kind, const std::string& id);

    std::optional<engine::Ref<Messages>> _messages;
    std::optional<engine::Ref<Emojis>> _emojis;
    engine::Ref<PlayerPicture> _avatar;
    engine::Ref<engine::Label> _name;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(ChatPicker, (_messages, _emojis, _avatar, _name), PopupViewModel)
};

// Lets the player send messages to the room of a chat list. After each message there is a pause before the next one.
class ChatView : public engine::Component {
public:
    void Construct(WonderChatService& chat, PopupHandler& popups, const TimeSyncService& clock);

    void OnMessageButtonClick() { open(_messagesView); }
    void OnEmojiButtonClick() { open(_emojisView); }
    void OnCombinedButtonClick() { open(_messagesAndEmojisView); }
    // When the next message can be sent, in UTC.
    engine::DateTime SpamPreventionEndDateTime() const { return _spamPreventionEnd; }

    engine::Event<> OnSent, OnTooSoon, OnNotConnected;

private:
    void OnStart() override;
    void OnFrame(float) override;
    void OnDisabled() override;
    void open(const engine::Template<ChatPicker>& kind);
    void sendMessage(const std::string& id);
    void sendEmoji(const std::string& id);
    void send(const std::string& id);

    engine::Template<ChatPicker> _messagesView, _emojisView, _messagesAndEmojisView;
    engine::Ref<AsyncScrollerChat> _list;
    float spamPreventionTimeInSeconds = 5;
    engine::DateTime _spamPreventionEnd;
    bool _isUnconfirmed = false;  // true until the server has sent the last message back
    engine::Ref<ChatPicker> _picker;
    WonderChatService* _chat = nullptr;
    PopupHandler* _popups = nullptr;
    const TimeSyncService* _clock = nullptr;
    DESCRIBE(ChatView,
             (_messagesView, _emojisView, _messagesAndEmojisView, _list, spamPreventionTimeInSeconds,
              OnMessageButtonClick, OnEmojiButtonClick, OnCombinedButtonClick, OnSent, OnTooSoon, OnNotConnected))
};

// Shows how many seconds the player must wait before the next message.
class ChatSpamPreventionTimeLocalizable : public engine::Component {
public:
    void Construct(const TimeSyncService& clock) { _clock = &clock; }

private:
    void OnFrame(float) override;

    engine::Ref<ChatView> _view;
    engine::Ref<Localize> _text;
    const TimeSyncService* _clock = nullptr;
    int _shownSeconds = -1;
    DESCRIBE(ChatSpamPreventionTimeLocalizable, (_view, _text))
};

// Covers the chat while the player has no name. A tap opens the screen on which one is chosen.
class ChatBlockedWonderButton : public engine::Component {
public:
    void Construct(const PlayerAliasViewModel& alias, const NavigationService& navigation, CommonPopups& popups);
    void OnClick();

private:
    void OnStart() override;
    void updateGate();

    engine::Ref<engine::Node> _gate;
    const PlayerAliasViewModel* _alias = nullptr;
    const NavigationService* _navigation = nullptr;
    CommonPopups* _popups = nullptr;
    DESCRIBE(ChatBlockedWonderButton, (_gate, OnClick))
};
