#pragma once
#include "chat.hpp"
#include "engine/core/asset.hpp"
#include "engine/records/date_time.hpp"
#include "toolkit/pictures/picture_source.hpp"

class BackendUser;
class ConfigService;
class Localizer;
class PlayerAliasViewModel;
class TimeSyncService;

struct EmojiData {
    std::string Id;  // sent as the text of the message, so it must never be changed
    engine::AssetName<engine::Sprite> Sprite;
    DESCRIBE(EmojiData, (Id, Sprite))
};

// All emojis of the chat, in the order in which the player can choose them.
class EmojiDatabase : public engine::Asset {
public:
    std::vector<EmojiData> Emojis;
    DESCRIBE(EmojiDatabase, (Emojis))
};

// The names of the public rooms. The player is connected to them as long as the game runs. The first one is the
// wonder's room.
class PublicChatRooms : public engine::Asset {
public:
    std::vector<std::string> rooms;
    DESCRIBE(PublicChatRooms, (rooms))
};

// A message in the form in which it is shown. Text and emoji can both be empty.
struct ChatItemArgs {
    std::string RoomName;
    bool IsMyMessage = false;
    std::string MessengerId, MessengerName;
    PictureSource Picture;
    std::string MessageId, Message;
    engine::AssetName<engine::Sprite> Emoji;
    engine::DateTime TimeStamp;  // in UTC

    bool IsSameAs(const ChatItemArgs& other) const {
        return TimeStamp == other.TimeStamp && MessengerId == other.MessengerId && MessageId == other.MessageId;
    }
};

// Converts messages from the server for display. It checks everything, because other players may send invalid data.
class ChatItemFactory {
public:
    ChatItemFactory(const Localizer& texts, const ConfigService& config, const EmojiDatabase& emojis,
                    const PictureKeys& pictures, const BackendUser& user)
        : _texts(texts), _config(config), _emojis(emojis), _pictures(pictures), _user(user) {}

    ChatItemArgs CreateChatItemArgs(const std::string& roomName, const ChatMessage& message) const;
    std::string DisplayName(const std::string& backendName) const;  // shortened, and without line breaks

private:
    const Localizer& _texts;
    const ConfigService& _config;
    const EmojiDatabase& _emojis;
    const PictureKeys& _pictures;
    const BackendUser& _user;
};

// Has a connection for each room. Those to the public rooms and to the player's own room always exist, those to the
// rooms of other players only while they are visited. Reading older messages needs no connection.
class WonderChatService : public engine::Object, public engine::Hooks {
public:
    using Page = engine::DeferredCallback<std::vector<ChatItemArgs>>;
    using Failure = engine::DeferredCallback<RequestError>;

    WonderChatService(const PublicChatRooms& publicRooms, const ChatItemFactory& items, const BackendUser& user,
                      const PlayerAliasViewModel& alias, const TimeSyncService& clock, const RequestHandler& requests,
                      engine::SocketIo& network, AuthService& session, ChatConfigBackend& history);

    const std::string& WonderChatRoom() const { return _rooms.front(); }
    bool IsPermanent(const std::string& roomName) const { return std::ranges::count(_rooms, roomName) > 0; }
    bool IsConnected(const std::string& roomName) const;
    // Whether the connection has broken. One that is new, or was ended when the player left the room, is not lost.
    bool IsLost(const std::string& roomName) const;

    void Connect(const std::string& roomName);
    void Disconnect(const std::string& roomName);
    // The message does not appear before the server has sent it back.
    void Send(const std::string& message, const std::string& roomName);

    void GetNewestMessages(int count, Page callback, Failure error, const std::string& roomName);
    void GetMessages(engine::DateTime timestamp, int count, Page callback, Failure error, const std::string& roomName);

    engine::Event<ChatItemArgs> OnMessageReceived;
    // Raised when the connection is back; messages may have been missed meanwhile.
    engine::Event<std::string> OnRoomRejoined;

private:
    struct Room {
        std::unique_ptr<Chat> Connection;
        bool IsLost = false;
    };
    void Initialize() override;
    Chat& makeChat(const std::string& roomName);
    void onConnect(const std::string& roomName);
    void onError(const std::string& roomName, const std::string& problem);

    std::vector<std::string> _rooms;
    const ChatItemFactory& _items;
    const BackendUser& _user;
    const PlayerAliasViewModel& _alias;
    const TimeSyncService& _clock;
    const RequestHandler& _requests;
    engine::SocketIo& _network;
    AuthService& _session;
    ChatConfigBackend& _history;
    std::map<std::string, Room> _chats;
};
