/*
 * Displays a room's messages as a scrolling list with the newest first. The loader fetches pages
 * from the chat service and removes entries the list already has, while live messages are inserted
 * at the start by the list itself. Both rely on the same duplicate check. After a lost connection
 * the list reloads, but only once it is scrolled to the start. Rows choose one of four layouts,
 * and a separate button follows the scroll distance.
 */
#include "chat_list.hpp"

#include "engine/core/application.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/show_hide.hpp"
#include "profile/profile_data.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/pictures/player_picture.hpp"

// Adding 100 and dropping the first digit pads with a zero: 7 becomes 107 and then "07", 12
// becomes "12". It works for 0 to 99.
static std::string twoChatDigits(int number) { return std::to_string(100 + number).substr(1); }

void AsyncScrollerChatItem::Init(const ChatItemArgs& value) {
    if (_avatar) (*_avatar)->ShowSource(value.Picture);
    if (_name) (*_name)->SetText(value.MessengerName);
    if (_message) (*_message)->SetText(value.Message);
    if (_emoji) (*_emoji)->Sprite = value.Emoji;
    if (!_date) return;
    const engine::DateTime time = value.TimeStamp.ToLocal();
    (*_date)->SetParameters(twoChatDigits(time.Day()) + '.' + twoChatDigits(time.Month()) + '.',
                            twoChatDigits(time.Hour()) + ':' + twoChatDigits(time.Minute()));
}

void CompositeChatItem::show(const ChatItemArgs& value) {
    const auto& textRow = value.IsMyMessage ? _ownText : _otherText;
    const auto& emojiRow = value.IsMyMessage ? _ownEmoji : _otherEmoji;
    // An emoji takes precedence: the text row is used only if the emoji has no name.
    const auto& current = value.Emoji.Name.empty() ? textRow : emojiRow;
    for (const auto& row : {_ownText, _otherText, _ownEmoji, _otherEmoji}) row->Owner().SetActive(row == current);
    current->Init(value);
}

void CompositeChatItem::PlayArrival() { _arrival->Play(); }

void AsyncScrollerChat::Construct(WonderChatService& chat, const OpenPlayerProfileSignal& openProfile,
                                  engine::Screen& screen) {
    _chat = &chat;
    _openProfile = &openProfile;
    _screen = &screen;
}

void AsyncScrollerChat::SetRoomName(const std::string& roomName) {
    _roomName = roomName;
    Reload();
}

engine::DateTime AsyncScrollerChat::TimestampForIndex(int startIndex) const {
    // The values run from new to old, so for index 20 this takes entry 19, the oldest one before
    // the page, and goes back one millisecond. The index must be at least 1; LoadItems handles 0
    // separately.
    return Values().at(startIndex - 1).TimeStamp - engine::TimeSpan::FromMilliseconds(1);
}

bool AsyncScrollerChat::Has(const ChatItemArgs& message) const {
    return std::ranges::any_of(Values(), [&](const ChatItemArgs& each) { return each.IsSameAs(message); });
}

void AsyncScrollerChat::OnEnabled() {
    // Without a room the base class is not started, but the subscriptions below are still made.
    // SetRoomName then triggers the first load.
    if (!_roomName.empty()) PagedList::OnEnabled();
    _listening.push_back(_chat->OnMessageReceived.Subscribe({this, &AsyncScrollerChat::onMessage}));
    _listening.push_back(_chat->OnRoomRejoined.Subscribe({this, &AsyncScrollerChat::onRejoined}));
    _listening.push_back(_screen->OnResized.Subscribe({this, &PagedList::Redraw}));
}

void AsyncScrollerChat::OnDisabled() {
    PagedList::OnDisabled();
    // Dropping the subscriptions here keeps OnEnabled from adding a second set when the list is
    // shown again.
    _listening.clear();
}

void AsyncScrollerChat::onRowCreated(AsyncRow& row) {
    auto& item = static_cast<CompositeChatItem&>(row);
    item.OnChatAvatarClicked.Add({this, &AsyncScrollerChat::onAvatarClicked});
    // Only the first row created after onMessage has reset this reference is kept, as that is the
    // one to animate.
    if (!_firstNewRow) _firstNewRow = &item;
}

void AsyncScrollerChat::onMessage(const ChatItemArgs& message) {
    // A message may already have come with a loaded page, so it is compared with the list before
    // it is added.
    if (message.RoomName != _roomName || Has(message)) return;
    // Read before the insertion, which could change the scroll position.
    const bool isRedrawn = message.IsMyMessage || IsAtStart();
    // Must be reset before the insertion, during which onRowCreated may set it. If it stays empty,
    // no row was created and there is nothing to animate.
    _firstNewRow = nullptr;
    AddInBeginning(message, message.IsMyMessage);
    if (!message.IsMyMessage) OnOthersMessage();
    if (!isRedrawn || !_firstNewRow) return;
    _firstNewRow->PlayArrival();
    OnNewestShown();
}

void AsyncScrollerChat::onRejoined(const std::string& roomName) {
    if (roomName == _roomName) _mayLackMessages = true;
}

// Missing messages are not loaded while the player reads older ones, because the list would scroll. They are loaded
// when the player is back at the newest message.
void AsyncScrollerChat::OnFrame(float seconds) {
    PagedList::OnFrame(seconds);
    // The exchange runs only if the list is at the start, so the flag survives while the player
    // reads older messages and causes just one reload afterwards.
    if (IsAtStart() && std::exchange(_mayLackMessages, false)) Reload();
}

void AsyncScrollerChat::onAvatarClicked(const std::string& userId) {
    // With None, neither condition holds and the tap has no effect.
    if (_profileChatHandling == ProfileChatHandling::Popup) (*_openProfile)(userId);
    if (_profileChatHandling == ProfileChatHandling::Delegate) OnChatAvatarClicked(userId);
}

void AsyncChatLoader::LoadItems(int startIndex, int number,
                                engine::Callback<std::vector<ChatItemArgs>> loadingSucceeded,
                                engine::Callback<> loadingFailed) {
    const std::string& room = _list->RoomName();
    engine::LogInfo("CHAT LOADER: " + room);
    // The list can be destroyed before the answer arrives, in which case the page is discarded.
    // Duplicates are checked on arrival and not at the request, because live messages may have
    // been added in between.
    const auto onPage = [list = _list, loadingSucceeded](std::vector<ChatItemArgs> page) {
        if (!list) return;
        std::erase_if(page, [&](const ChatItemArgs& message) { return list->Has(message); });
        loadingSucceeded(page);
    };
    const auto onFailure = [loadingFailed](const RequestError&) { loadingFailed(); };
    // Index 0 has no preceding message to take a time from, so the newest messages are requested
    // instead.
    if (startIndex == 0) _chat->GetNewestMessages(number, onPage, onFailure, room);
    else _chat->GetMessages(_list->TimestampForIndex(startIndex), number, onPage, onFailure, room);
}

void ChatDownButton::OnFrame(float) {
    const double distance = _list->DistanceFromStart();
    // At exactly the offset the button keeps its state. With 150, a distance of 149 hides it and
    // 151 shows it.
    if (distance != _offset) _button->SetVisible(distance > _offset);
}
