/*
 * Manages one chat connection per room and turns server records into displayable items. At the
 * start it connects the public rooms and the player's own; other rooms are added on Connect and
 * removed on Disconnect. Live messages and loaded pages pass through the same item factory, so
 * they get the same checks and can be compared with each other. A room is marked as lost by an
 * error without a connection, and the next successful connect joins it again and announces that
 * messages may be missing.
 */
#include "chat_service.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/records/utf8.hpp"
#include "foundation/config/config_service.hpp"
#include "profile/public_profile.hpp"
#include "shell/texts/localizer.hpp"

static constexpr int MaxChatNameLength = 40;  // in characters
static constexpr std::size_t MaxChatPictureKey = 2048;
static constexpr std::size_t MaxChatId = 256;  // of a player or of a ready-made message
// In seconds; the server's clock may be ahead of the game's by so much.
static constexpr double ChatClockTolerance = 60;

std::string ChatItemFactory::DisplayName(const std::string& backendName) const {
    // The raw name is cut to 256 bytes before any further work, which bounds the cost of a huge
    // name. The loop below then applies the limit for display.
    const std::string name = SocialConnectsService::GetNameFromBackendName(backendName.substr(0, 256), _texts);
    std::string shown;
    std::string_view rest = name;
    // The limit counts characters, not bytes: a letter that takes two bytes in UTF-8 counts once.
    // Control characters become spaces and count as well.
    for (int length = 0; length < MaxChatNameLength && !rest.empty(); ++length) {
        const char32_t character = engine::TakeCharacter(rest);
        engine::Append(shown, engine::IsControl(character) ? U' ' : character);
    }
    return shown;
}

ChatItemArgs ChatItemFactory::CreateChatItemArgs(const std::string& roomName, const ChatMessage& message) const {
    ChatItemArgs item;
    item.RoomName = roomName;
    // Compared before the ID is shortened, so a longer ID that merely starts like the player's is
    // not taken for it.
    item.IsMyMessage = message.user.userID == _user.UserId();
    item.MessengerId = message.user.userID.substr(0, MaxChatId);
    item.MessengerName = DisplayName(message.user.userName);
    // A key that is too long leaves the picture at its default instead of being cut, since a
    // shortened key would name something else.
    if (message.user.imageURL.size() <= MaxChatPictureKey) item.Picture = _pictures.Resolve(message.user.imageURL);
    item.MessageId = message.message.substr(0, MaxChatId);
    // Only messages that the configuration lists for this room are shown as text. Anything else
    // leaves the text empty, so free text from another player does not appear.
    if (_config.ChatRoomContainsMessage(message.message, roomName)) item.Message = _texts.Localize(message.message);
    // The emoji is looked up by the same message string, independently of the text check above.
    const auto emoji = std::ranges::find(_emojis.Emojis, message.message, &EmojiData::Id);
    if (emoji != _emojis.Emojis.end()) item.Emoji = emoji->Sprite;
    item.TimeStamp = engine::DateTime::FromUnixMilliseconds(message.timestamp);
    return item;
}

WonderChatService::WonderChatService(const PublicChatRooms& publicRooms, const ChatItemFactory& items,
                                     const BackendUser& user, const PlayerAliasViewModel& alias,
                                     const TimeSyncService& clock, const RequestHandler& requests,
                                     engine::SocketIo& network, AuthService& session, ChatConfigBackend& history)
    : _rooms(publicRooms.rooms),
      _items(items),
      _user(user),
      _alias(alias),
      _clock(clock),
      _requests(requests),
      _network(network),
      _session(session),
      _history(history) {
    // Added at the end, so that the first public room stays at the front for WonderChatRoom, and
    // the player's own room counts as permanent.
    _rooms.push_back(user.UserId());
}

void WonderChatService::Initialize() {
    for (const std::string& room : _rooms) engine::Guard(typeid(*this), [&] { Connect(room); });
}

bool WonderChatService::IsConnected(const std::string& roomName) const {
    const auto room = _chats.find(roomName);
    return room != _chats.end() && room->second.Connection->IsConnected();
}

bool WonderChatService::IsLost(const std::string& roomName) const {
    const auto room = _chats.find(roomName);
    return room != _chats.end() && room->second.IsLost;
}

Chat& WonderChatService::makeChat(const std::string& roomName) {
    _chats[roomName].Connection = std::make_unique<Chat>(_network, _session, _history);
    Chat& chat = *_chats[roomName].Connection;
    // The handlers capture the room name by value, because they outlive the reference passed to
    // this method.
    chat.OnConnect.Add([this, roomName] { onConnect(roomName); });
    chat.OnDisconnect.Add([] { engine::LogInfo("Chat Disconnected"); });
    chat.OnError.Add([this, roomName](const std::string& problem) { onError(roomName, problem); });
    chat.OnMessage.Add([this, roomName](const ChatMessage& message) {
        OnMessageReceived(_items.CreateChatItemArgs(roomName, message));
    });
    return chat;
}

// The chat uses the same server as all requests. That is the live server, or the one for staging if cheats are enabled.
void WonderChatService::Connect(const std::string& roomName) {
    Chat& chat = _chats.contains(roomName) ? *_chats.at(roomName).Connection : makeChat(roomName);
    // Chat::Connect throws if it is connected, so an existing connection is ended first. The Chat
    // object and its handlers are reused.
    if (chat.IsConnected()) chat.Disconnect();
    chat.Connect({{roomName}, _requests.Address()});
}

void WonderChatService::Disconnect(const std::string& roomName) {
    Chat& chat = *_chats.at(roomName).Connection;
    if (chat.IsConnected()) chat.Disconnect();
    // A permanent room keeps its entry and can be connected again. Others are erased with their
    // Chat, after which Send for that room throws because at() finds nothing.
    if (!IsPermanent(roomName)) _chats.erase(roomName);
}

void WonderChatService::onConnect(const std::string& roomName) {
    Room& room = _chats.at(roomName);
    engine::LogInfo("Chat Connected JOINING [Chat+ChatRoom - Name " + roomName + ']');
    // This runs after every successful connect, including automatic ones, so the room is joined
    // anew each time.
    room.Connection->Join({roomName});
    // The flag is cleared before the event is raised, so listeners that call IsLost get false. A
    // first connect without earlier errors raises nothing.
    if (std::exchange(room.IsLost, false)) OnRoomRejoined(roomName);
}

// If the server cannot be reached, every attempt fails. Only the first error is logged.
void WonderChatService::onError(const std::string& roomName, const std::string& problem) {
    Room& room = _chats.at(roomName);
    // The old flag must be read before it is updated below. The first error while offline is
    // logged and sets it, and the following ones stay silent until onConnect clears it. Errors
    // during a working connection leave it false, so each of those is logged.
    if (!room.IsLost) engine::LogWarning("Chat Error: " + problem.substr(0, 200));
    room.IsLost = !room.Connection->IsConnected();
}

void WonderChatService::Send(const std::string& message, const std::string& roomName) {
    const ChatUser sender{_user.UserId(), _alias.BackendUserName(), _alias.ImageKey()};
    _chats.at(roomName).Connection->Send({sender, {roomName}, message, _clock.UtcNow().ToUnixMilliseconds()});
}

void WonderChatService::GetNewestMessages(int count, Page callback, Failure error, const std::string& roomName) {
    // The request asks for messages older than a given time. At 12:00:00 on the game's clock it
    // asks for those before 12:01:00, which still includes one the server stamped 12:00:50.
    GetMessages(_clock.UtcNow() + engine::TimeSpan::FromSeconds(ChatClockTolerance), count, callback, error, roomName);
}

void WonderChatService::GetMessages(engine::DateTime timestamp, int count, Page callback, Failure error,
                                    const std::string& roomName) {
    // The service may be gone when the answer arrives; the callback is then not called at all.
    const auto onAnswer = [self = engine::Ref(this), callback, roomName](const ChatMessages& answer) {
        if (!self) return;
        std::vector<ChatItemArgs> page;
        for (const ChatMessage& message : answer.messages)
            page.push_back(self->_items.CreateChatItemArgs(roomName, message));
        callback(page);
    };
    _history.GetAllMessages(timestamp.ToUnixMilliseconds(), roomName, count).Then(onAnswer, error);
}
