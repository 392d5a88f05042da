#pragma once
#include <map>
#include <set>

#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "rate_limiter.hpp"
#include "routes.hpp"

namespace server {

// Chat rooms over socket.io. Every message is stored, and sent to everybody in the room. Another program may serve
// other guests with the same data.
class Chat {
public:
    Chat(Routes& routes, Listener& listener, Database& database, const Clock& clock, const Tokens& tokens,
         std::string publicRoom);

    void Post(const ChatMessage& message);  // guests get it with the next SendNewMessages
    void SendNewMessages();                 // also those of other programs, each one once

    static bool IsEntrance(const Request& request);
    void OnOpened(SocketId socket);
    void OnReceived(SocketId socket, const std::string& text);
    void OnClosed(SocketId socket);
    void OnSecond();

private:
    struct Guest {
        std::string UserId;     // from the guest's token; empty until the guest has sent one
        int SilentSeconds = 0;  // since the last answer to a ping, or without a log-in
        std::set<std::string> Rooms;
    };

    void admit(SocketId socket, const engine::Json& credentials);
    ChatUser senderOf(SocketId socket, const Fields& user) const;
    void onEvent(SocketId socket, const std::string& name, const engine::Json& argument);
    void requireRoom(const std::string& name) const;
    void join(SocketId socket, const std::string& room);
    void sendUserCount(const std::string& room);
    double newestMessage() const;  // its rowid; 0 if there is none
    void broadcast(const std::string& room, const std::string& event, const std::string& json);

    Answer listMessages(const Call& call, Moment after, Moment until) const;
    Answer listServers(const std::string& room) const;
    Answer addServer(const Call& call);
    Answer removeServer(const Call& call);

    Listener& _listener;
    Database& _database;
    const Clock& _clock;
    const Tokens& _tokens;
    const std::string _publicRoom;
    std::map<SocketId, Guest> _guests;
    double _lastSent = 0;  // rowid of the newest message that the guests have got
    RateLimiter _messages{5, 5 * Second};
};

}
