#pragma once
#include "chat_list.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/lists/scenic_list.hpp"

class CommonPopups;
class NavigationService;

// A phrase of the chat, in the player's language.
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

// The phrases of a room. Those that read the same are one row, which sends the later id.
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

// A sheet that offers phrases, emojis or both under the player's name. One choice closes it.
class ChatPicker : public PopupViewModel {
public:
    void Construct(const PlayerAliasViewModel& alias) { _alias = &alias; }
    void Init(const std::string& roomName);

    engine::Event<std::string> OnSelectMessage, OnSelectEmoji;  // with the id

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

// Lets the player speak in the room of its list. After each message the pickers stay closed for a while.
class ChatView : public engine::Component {
public:
    void Construct(WonderChatService& chat, PopupHandler& popups, const TimeSyncService& clock);

    void OnMessageButtonClick() { open(_messagesView); }
    void OnEmojiButtonClick() { open(_emojisView); }
    void OnCombinedButtonClick() { open(_messagesAndEmojisView); }
    engine::DateTime SpamPreventionEndDateTime() const { return _spamPreventionEnd; }  // in UTC

    engine::Event<> OnSent, OnTooSoon, OnNotConnected;

private:
    void OnDisabled() override;
    void open(const engine::Template<ChatPicker>& kind);
    void sendMessage(const std::string& id);
    void sendEmoji(const std::string& id);
    void send(const std::string& id);

    engine::Template<ChatPicker> _messagesView, _emojisView, _messagesAndEmojisView;
    engine::Ref<AsyncScrollerChat> _list;
    float spamPreventionTimeInSeconds = 5;
    engine::DateTime _spamPreventionEnd;
    engine::Ref<ChatPicker> _picker;
    WonderChatService* _chat = nullptr;
    PopupHandler* _popups = nullptr;
    const TimeSyncService* _clock = nullptr;
    DESCRIBE(ChatView,
             (_messagesView, _emojisView, _messagesAndEmojisView, _list, spamPreventionTimeInSeconds,
              OnMessageButtonClick, OnEmojiButtonClick, OnCombinedButtonClick, OnSent, OnTooSoon, OnNotConnected))
};

// Fills the whole seconds that are left of the chat's pause into the text of its node.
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

// Catches the taps on the chat while the player has no name, and leads to where one is chosen.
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
