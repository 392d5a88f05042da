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
    std::string Id;  // travels as the message: never change one
    engine::AssetName<engine::Sprite> Sprite;
    DESCRIBE(EmojiData, (Id, Sprite))
};

// The emojis of the chat, in the order of the pickers.
class EmojiDatabase : public engine::Asset {
public:
    std::vector<EmojiData> Emojis;
    DESCRIBE(EmojiDatabase, (Emojis))
};

// The public rooms, in which the player is for as long as the game runs. The first is the wonder's.
class PublicChatRooms : public engine::Asset {
public:
    std::vector<std::string> rooms;
    DESCRIBE(PublicChatRooms, (rooms))
};

// A message as it is shown. It may have a text, an emoji, both or neither.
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

// Turns what the server says into what a row shows. Nothing that another player sends is trusted.
class ChatItemFactory {
public:
    ChatItemFactory(const Localizer& texts, const ConfigService& config, const EmojiDatabase& emojis,
                    const PictureKeys& pictures, const BackendUser& user)
        : _texts(texts), _config(config), _emojis(emojis), _pictures(pictures), _user(user) {}

    ChatItemArgs CreateChatItemArgs(const std::string& roomName, const ChatMessage& message) const;
    std::string DisplayName(const std::string& backendName) const;  // one short line

private:
    const Localizer& _texts;
    const ConfigService& _config;
    const EmojiDatabase& _emojis;
    const PictureKeys& _pictures;
    const BackendUser& _user;
};

// Keeps one connection for each room: the public ones and the player's own for good, another player's while it is
// visited. The history of a room needs no connection.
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

    void Connect(const std::string& roomName);
    void Disconnect(const std::string& roomName);
    // The player sees the message when the server pushes it back.
    void Send(const std::string& message, const std::string& roomName);

    void GetNewestMessages(int count, Page callback, Failure error, const std::string& roomName);
    void GetMessages(engine::DateTime timestamp, int count, Page callback, Failure error, const std::string& roomName);

    engine::Event<ChatItemArgs> OnMessageReceived;
    engine::Event<std::string> OnRoomRejoined;  // after a lost connection, during which messages may have been missed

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
