/*
 * Lets the player pick a phrase or an emoji and sends its id to the room of a chat list. A button
 * click leads to open, which creates the picker. The picker starts to close, raises an event with
 * the chosen id, and send passes that id to the chat service. After sending, the view remembers
 * that the message is unconfirmed and when the next one is allowed. The countdown text reads that
 * time from the view in its own frame update.
 */
#include "chat_view.hpp"

#include <cmath>

#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "profile/alias.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "toolkit/pictures/player_picture.hpp"

void MessageItem::onSet(const ChatPhrase& phrase) { _text->SetText(phrase.Text); }

void EmojiItem::onSet(const EmojiData& emoji) { _image->Sprite = emoji.Sprite; }

void Messages::Construct(const ConfigService& config, const Localizer& texts) {
    _config = &config;
    _texts = &texts;
}

void Messages::Init(const std::string& roomName) {
    // A repeated text keeps the place of its first phrase but takes the later id. Ids a, b, c with
    // the texts Hi, Go, Hi give two entries: Hi with id c, then Go with id b.
    std::vector<ChatPhrase> phrases;
    for (const std::string& id : _config->GetMessagesForRoom(roomName)) {
        const std::string text = _texts->Localize(id);
        const auto same = std::ranges::find(phrases, text, &ChatPhrase::Text);
        if (same == phrases.end()) phrases.push_back({id, text});
        else same->Id = id;
    }
    Add(phrases);
}

void ChatPicker::Init(const std::string& roomName) {
    Keep(_alias->Watch({this, &ChatPicker::showPlayer}));
    // Either list may be absent, so this one class can serve a picker with phrases, with emojis or
    // with both.
    if (_messages) {
        (*_messages)->Init(roomName);
        (*_messages)->OnSelect.Add([this](const ChatPhrase& phrase) { choose(OnSelectMessage, phrase.Id); });
    }
    if (_emojis) {
        (*_emojis)->Init();
        (*_emojis)->OnSelect.Add([this](const EmojiData& emoji) { choose(OnSelectEmoji, emoji.Id); });
    }
}

void ChatPicker::showPlayer() {
    if (!_alias->HasAlias()) return;
    _name->SetText(_alias->PlayerName());
    _avatar->ShowSource(_alias->Image());
}

void ChatPicker::choose(const engine::Event<std::string>& kind, const std::string& id) {
    if (IsClosed()) return;
    // The closing animation starts before the event is raised, so the picker is already on its way
    // out when the view's handlers run and perhaps report a missing connection.
    StartOutAnimation();
    kind(id);
}

void ChatView::Construct(WonderChatService& chat, PopupHandler& popups, const TimeSyncService& clock) {
    _chat = &chat;
    _popups = &popups;
    _clock = &clock;
}

void ChatView::OnStart() {
    Keep(_chat->OnMessageReceived.Subscribe([this](const ChatItemArgs& message) {
        // Somebody else's message, or one from another room, confirms nothing and leaves the flag
        // set.
        if (message.IsMyMessage && message.RoomName == _list->RoomName()) _isUnconfirmed = false;
    }));
}

// A message that has not come back may be lost with the connection.
void ChatView::OnFrame(float) {
    if (!_isUnconfirmed || !_chat->IsLost(_list->RoomName())) return;
    // Cleared before the event, so that one loss is reported once and not again in each frame
    // while IsLost stays true.
    _isUnconfirmed = false;
    OnNotConnected();
}

void ChatView::OnDisabled() {
    // The picker comes from the popup handler and is not a part of this view, so it has to be
    // closed explicitly.
    if (_picker) _picker->StartOutAnimation();
}

void ChatView::open(const engine::Template<ChatPicker>& kind) {
    // The order decides what the player hears. With a picker open the click does nothing, and
    // during the pause only OnTooSoon is raised, even if the connection is missing too.
    if (_picker && !_picker->IsClosed()) return;
    if (_clock->UtcNow() < _spamPreventionEnd) return OnTooSoon();
    if (!_chat->IsConnected(_list->RoomName())) return OnNotConnected();
    _picker = &_popups->Create(kind);
    _picker->Init(_list->RoomName());
    _picker->OnSelectMessage.Add({this, &ChatView::sendMessage});
    _picker->OnSelectEmoji.Add({this, &ChatView::sendEmoji});
    _picker->StartInAnimation();
}

void ChatView::sendMessage(const std::string& id) {
    engine::LogInfo("User sent message " + id);
    send(id);
}

void ChatView::sendEmoji(const std::string& id) {
    engine::LogInfo("User sent emoji " + id);
    send(id);
}

void ChatView::send(const std::string& id) {
    // Checked again because the connection can drop while the picker is open. A refused message
    // starts no pause, so the player can retry at once.
    if (!_chat->IsConnected(_list->RoomName())) return OnNotConnected();
    _chat->Send(id, _list->RoomName());
    _isUnconfirmed = true;
    // With 5 seconds, a message sent at 12:00:00 blocks open until 12:00:05, and at exactly that
    // time it works again. The end is set before OnSent, so listeners already read the new value.
    _spamPreventionEnd = _clock->UtcNow() + engine::TimeSpan::FromSeconds(spamPreventionTimeInSeconds);
    OnSent();
}

void ChatSpamPreventionTimeLocalizable::OnFrame(float) {
    // Rounded up, so 4.2 seconds left are shown as 5, and 0 is not shown while a wait remains. The
    // text is touched only when the whole number changes.
    const int seconds = int(std::ceil(_clock->SecondsUntil(_view->SpamPreventionEndDateTime())));
    if (seconds <= 0 || seconds == _shownSeconds) return;
    _shownSeconds = seconds;
    _text->SetParameters(_shownSeconds);
}

void ChatBlockedWonderButton::Construct(const PlayerAliasViewModel& alias, const NavigationService& navigation,
                                        CommonPopups& popups) {
    _alias = &alias;
    _navigation = &navigation;
    _popups = &popups;
}

void ChatBlockedWonderButton::OnStart() { Keep(_alias->Watch({this, &ChatBlockedWonderButton::updateGate})); }

void ChatBlockedWonderButton::updateGate() { _gate->SetActive(!_alias->HasAlias()); }

void ChatBlockedWonderButton::OnClick() {
    _popups->ShowAdvice(Advice::ChooseAliasPopupChat);
    _navigation->OpenAccount();
}
