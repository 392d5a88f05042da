#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"
#include "engine/records/records.hpp"

namespace engine {

// The first message of a socket.io server.
struct SocketTerms {
    std::string sid;
    std::vector<std::string> upgrades;
    int pingInterval = 0, pingTimeout = 0;  // milliseconds
    std::size_t maxPayload = 1'000'000;     // bytes of one message to the server
    DESCRIBE(SocketTerms, (sid, upgrades, pingInterval, pingTimeout, maxPayload))
};

// One WebSocket message of socket.io (revision 5, on revision 4 of its transport), in its main namespace.
struct SocketPacket {
    enum Kinds { Open, Close, Ping, Pong, Connect, Disconnect, Event, Refusal, Unknown };

    Kinds Kind = Unknown;
    std::string Name = {};  // name of an event
    Json Data = {};         // first argument of an event

    static SocketPacket Read(std::string_view text);
    static std::string Text(Kinds kind, std::string_view json = "");
    static std::string EventText(const std::string& name, std::string_view argumentJson);
};

}
