#include "chat.hpp"

#include <algorithm>

#include "database.hpp"
#include "engine/net/socket_packets.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/record_members.hpp"
#include "tokens.hpp"

namespace server {

using engine::Json;
using engine::SocketPacket;

struct ChatConfig {
    Json rooms;
    std::string url;
    int port = 0;
    DESCRIBE(ChatConfig, (rooms, url, port))
};

static constexpr int pingSeconds = 25, pongSeconds = 20, logInSeconds = 10;
static constexpr std::size_t maxRooms = 32;                            // greatest number of rooms that a guest may join
static constexpr int messagesKept = 1000, messagesOfPlayerKept = 200;  // in one room; in all rooms

Chat::Chat(Routes& routes, Listener& listener, Database& database, const Clock& clock, const Tokens& tokens,
           std::string publicRoom)
    : _listener(listener), _database(database), _clock(clock), _tokens(tokens), _publicRoom(std::move(publicRoom)) {
    _lastSent = newestMessage();
    using enum Access;
    constexpr Moment never = std::numeric_limits<Moment>::max();
    routes.Add("GET /chat/getChatMessages", Player,
               [this](const Call& call) { return listMessages(call, -never, call.Query.Number("timestamp")); });
    routes.Add("GET /chat/getMissedMessages", Player,
               [this](const Call& call) { return listMessages(call, call.Query.Number("timestamp"), +never); });
    routes.Add("GET /chat/getChatConfig", Player,
               [this](const Call& call) { return listServers(call.Query.Name("room")); });
    routes.Add("GET /chat/getAllChatConfigs", Player, [this](const Call&) { return listServers(""); });
    routes.Add("PUT /chat/addChatConfig", Administrator, this, &Chat::addServer);
    routes.Add("DELETE /chat/removeChatConfig", Administrator, this, &Chat::removeServer);
    routes.Add("GET /socket.io/", Anybody, [](const Call&) -> Answer {
        throw Refusal("the chat speaks revision 4 of its transport, and only over WebSocket");
    });
}

// The requests about messages.

// A picture that is also that of the sender's profile is not stored with the message, and so changes with the profile.
void Chat::Post(const ChatMessage& message) {
    const auto& [user, room, text, time] = message;
    _database.Run(
        R"(INSERT INTO messages (room, time, sender, name, picture, text)
           VALUES (?1, ?2, ?3, ?4, nullif(?5, (SELECT picture FROM players WHERE id = ?3)), ?6))",
        room.name, time, user.userID, user.userName, user.imageURL, text);
    // In a full room, whoever has said the most loses the oldest message. So nobody can drive out the others. The
    // newest one stays, also if its sender's clock is slow: nobody has got it yet.
    if (_database.First<int>("SELECT count(*) FROM messages WHERE room = ?", room.name) > messagesKept)
        _database.Run(R"(
            DELETE FROM messages WHERE rowid = (SELECT rowid FROM messages WHERE room = ?1 AND sender =
                (SELECT sender FROM messages WHERE room = ?1 GROUP BY sender ORDER BY count(*) DESC, min(rowid) LIMIT 1)
            ORDER BY rowid LIMIT 1))",
                      room.name);
}

double Chat::newestMessage() const { return *_database.First<double>("SELECT ifnull(max(rowid), 0) FROM messages"); }

void Chat::SendNewMessages() {
    const double newest = newestMessage();
    if (newest > _lastSent && !_guests.empty()) {
        for (const ChatMessage& message : _database.All<ChatMessage>(R"(
                 SELECT sender, messages.name, ifnull(messages.picture, players.picture), room, text, time
                 FROM messages LEFT JOIN players ON id = sender WHERE messages.rowid > ? ORDER BY messages.rowid)",
                                                                     _lastSent))
            broadcast(message.room.name, "message", engine::ToJson(message));
    }
    _lastSent = newest;
}

Answer Chat::listMessages(const Call& call, Moment after, Moment until) const {
    return Reply().With(
        "messages", _database.All<ChatMessage>(R"(
        SELECT sender, messages.name, ifnull(messages.picture, players.picture), room, text, time
        FROM messages LEFT JOIN players ON id = sender WHERE room = ? AND time > ? AND time <= ?
        ORDER BY time DESC, messages.rowid DESC LIMIT ?)",
                                               call.Query.Name("room"), after, until, call.Query.PageSize("count")));
}

// What guests do over their sockets.

bool Chat::IsEntrance(const Request& request) {
    constexpr std::string_view path = "/socket.io/?";
    if (!request.Target.starts_with(path)) return false;
    const std::vector<std::string> query = Split(request.Target.substr(path.size()), '&');
    return std::ranges::count(query, "EIO=4") && std::ranges::count(query, "transport=websocket");
}

void Chat::OnOpened(SocketId socket) {
    _guests[socket];
    const engine::SocketTerms terms{engine::RandomText(20), {}, pingSeconds * 1000, pongSeconds * 1000, MaxSocketBytes};
    _listener.Send(socket, SocketPacket::Text(SocketPacket::Open, engine::ToJson(terms)));
}

void Chat::OnReceived(SocketId socket, const std::string& text) {
    Guest& guest = _guests.at(socket);
    const SocketPacket packet = SocketPacket::Read(text);
    if (packet.Kind == SocketPacket::Pong && !guest.UserId.empty()) {
        guest.SilentSeconds = 0;
    } else if (packet.Kind == SocketPacket::Connect) {
        admit(socket, packet.Data);
    } else if (packet.Kind == SocketPacket::Event && !guest.UserId.empty()) {
        onEvent(socket, packet.Name, packet.Data);
    } else {
        _listener.Close(socket);
    }
}

void Chat::OnClosed(SocketId socket) {
    const Guest guest = std::move(_guests.extract(socket).mapped());
    for (const std::string& room : guest.Rooms) sendUserCount(room);
}

void Chat::OnSecond() {
    for (auto& [socket, guest] : _guests) {
        if (++guest.SilentSeconds == pingSeconds) _listener.Send(socket, SocketPacket::Text(SocketPacket::Ping));
        const int longest = guest.UserId.empty() ? logInSeconds : pingSeconds + pongSeconds;
        if (guest.SilentSeconds > longest) _listener.Close(socket);
    }
}

void Chat::admit(SocketId socket, const Json& credentials) try {
    const Json* const token = credentials.Find("token");
    _guests.at(socket).UserId = _tokens.Check("Bearer " + (token ? token->Text : "")).UserId;
    _listener.Send(socket, SocketPacket::Text(SocketPacket::Connect, R"({"sid":")" + engine::RandomText(20) + "\"}"));
} catch (const Refusal& refusal) {
    const std::string reason = engine::ToJson(std::string(refusal.what()));
    _listener.Send(socket, SocketPacket::Text(SocketPacket::Refusal, R"({"message":)" + reason + '}'));
}

// The token determines the sender. The name and the picture in the record count only if the public profile has no name.
ChatUser Chat::senderOf(SocketId socket, const Fields& user) const {
    const std::string& userId = _guests.at(socket).UserId;
    if (user.Name("userID") != userId) throw Refusal("userID is not the one of the token");
    ChatUser claimed{userId, NameToShow(user.Line("userName")), user.Line("imageURL", Fields::Address)};
    if (claimed.imageURL.size() > Fields::Short) claimed.imageURL.clear();  // no game shows it, but it would be stored
    const auto profile = _database.First<ChatUser>("SELECT id, name, picture FROM players WHERE id = ?", userId);
    if (!profile) throw Refusal("the account is gone");
    return profile->userName.empty() ? claimed : *profile;
}

// The game sends each record as a text. Other clients send it as an object.
void Chat::onEvent(SocketId socket, const std::string& name, const Json& argument) try {
    const Fields record = argument.Kind == Json::String ? Fields::FromJson(argument.Text) : Fields(argument);
    if (name == "join") return join(socket, record.Name("name"));
    if (name != "message") throw Refusal("there is no such event");
    const ChatUser sender = senderOf(socket, record.Within("user"));
    requireRoom(record.Within("room").Name("name"));
    const std::string text = record.Name("message");
    _messages.Check(sender.userID, _clock.Now());
    Post({sender,
          {record.Within("room").Name("name")},
          text,
          // With a time in the future, the message would stay above all others.
          std::min(record.Number("timestamp"), _clock.Now())});
    _database.Run(R"(
        DELETE FROM messages WHERE rowid IN (SELECT rowid FROM messages WHERE sender = ?
                                             ORDER BY rowid DESC LIMIT -1 OFFSET ?))",
                  sender.userID, messagesOfPlayerKept);
    _messages.Count(sender.userID, _clock.Now());
} catch (const Refusal& refusal) {
    _listener.Send(socket, SocketPacket::EventText("error", engine::ToJson(std::string(refusal.what()))));
}

// Messages are stored, so a room must belong to somebody: to all, to a player, or to a chat server.
void Chat::requireRoom(const std::string& name) const {
    if (name != _publicRoom && !_database.First<int>("SELECT 1 FROM players WHERE id = ?", name) &&
        !_database.First<int>("SELECT 1 FROM chatServers, json_each(rooms) WHERE value = ?", name))
        throw Refusal("there is no such room");
}

void Chat::join(SocketId socket, const std::string& room) {
    std::set<std::string>& rooms = _guests.at(socket).Rooms;
    if (rooms.size() == maxRooms) throw Refusal("these are too many rooms");
    rooms.insert(room);
    sendUserCount(room);
}

void Chat::sendUserCount(const std::string& room) {
    const auto count =
        std::ranges::count_if(_guests, [&](const auto& guest) { return guest.second.Rooms.contains(room); });
    broadcast(room, "info", R"({"userCount":)" + std::to_string(count) + '}');
}

void Chat::broadcast(const std::string& room, const std::string& event, const std::string& json) {
    for (const auto& [socket, guest] : _guests)
        if (guest.Rooms.contains(room)) _listener.Send(socket, SocketPacket::EventText(event, json));
}

// The requests about chat servers and their rooms. This server has all rooms that no other one has.

Answer Chat::listServers(const std::string& room) const {
    struct Row {
        std::string Rooms, Url;
        int Port;
    };
    std::vector<ChatConfig> configs;
    for (const Row& row : _database.All<Row>(
             "SELECT rooms, url, port FROM chatServers WHERE ?1 = '' OR ?1 IN (SELECT value FROM json_each(rooms))",
             room))
        configs.push_back({Json::Parse(row.Rooms), row.Url, row.Port});
    if (configs.empty() && !room.empty())
        configs.push_back(
            {{Json::List, "", {{"", {Json::String, room}}}}, _listener.PublicUrl(), _listener.PublicPort()});
    return Reply().With("configs", configs);
}

static Answer changeServer(Database& database, Sql change, const Call& call) {
    const Fields config = call.Body().Within("config");
    const Json& rooms = config.Any("rooms");
    const auto isName = [](const auto& room) { return room.second.Kind == Json::String; };
    if (rooms.Kind != Json::List || !std::ranges::all_of(rooms.Parts, isName)) throw Refusal("rooms must be texts");
    database.Run(change, engine::ToJson(rooms), config.Name("url"), config.Count("port", 65535));
    return Reply();
}

Answer Chat::addServer(const Call& call) {
    return changeServer(_database, "REPLACE INTO chatServers (rooms, url, port) VALUES (?, ?, ?)", call);
}

Answer Chat::removeServer(const Call& call) {
    return changeServer(_database, "DELETE FROM chatServers WHERE (rooms, url, port) = (?, ?, ?)", call);
}

}
