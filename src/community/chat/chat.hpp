#pragma once
#include "backend/endpoints/chat_backend.hpp"

namespace engine {
class SocketIo;
class SocketIoClient;
}
class AuthService;

struct ChatInfo {
    int userCount = 0;
    DESCRIBE(ChatInfo, (userCount))
};

// A connection to the chat server. After Connect, it reconnects automatically until Disconnect is called.
class Chat : public engine::Object {
public:
    Chat(engine::SocketIo& network, AuthService& session, ChatConfigBackend& history);
    ~Chat() override;

    void Connect(const ChatServer& config);  // throws if it is connected; an attempt that is in progress is stopped
    // The next three methods throw if there is no connection.
    void Disconnect();
    void Join(const ChatRoom& room);
    void Send(const ChatMessage& message);
    bool IsConnected() const;

    // Returns up to `count` messages that are older than `timestamp`, the newest first. It needs no connection.
    Request<ChatMessages> GetMessages(const std::string& room, double timestamp, int count);

    engine::Event<> OnConnect, OnDisconnect;
    engine::Event<std::string> OnError;
    engine::Event<ChatMessage> OnMessage;  // only raised for messages that can be read and have a sender
    engine::Event<ChatInfo> OnInfo;

private:
    void requireConnection() const;
    void emit(const char* event, std::string record);
    void onConnect();
    void onEvent(const std::string& name, const engine::Json& argument);
    void onRefused();

    engine::SocketIo& _network;
    AuthService& _session;
    ChatConfigBackend& _history;
    std::unique_ptr<engine::SocketIoClient> _socket;
    // True if the token was renewed after the last connection; if it is refused as well, no further attempt is made.
    bool _hasNewToken = false;
};
