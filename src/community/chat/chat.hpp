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

// One connection to the chat's server. It sends each record as a text, and gets each as an object. Between Connect and
// Disconnect it keeps trying to be connected.
class Chat : public engine::Object {
public:
    Chat(engine::SocketIo& network, AuthService& session, ChatConfigBackend& history);
    ~Chat() override;

    void Connect(const ChatServer& config);  // throws while it is connected; an attempt under way is given up
    // These three throw unless it is connected.
    void Disconnect();
    void Join(const ChatRoom& room);
    void Send(const ChatMessage& message);
    bool IsConnected() const;

    // At most so many of the room's messages up to that time, the newest first. It needs no connection.
    Request<ChatMessages> GetMessages(const std::string& room, double timestamp, int count);

    engine::Event<> OnConnect, OnDisconnect;
    engine::Event<std::string> OnError;
    engine::Event<ChatMessage> OnMessage;  // only those that can be read and name a sender
    engine::Event<ChatInfo> OnInfo;

private:
    void requireConnection() const;
    void emit(const char* event, std::string record);
    void onConnect();
    void onEvent(const std::string& name, const engine::Json& argument);
    void onRefused();
    void reopen();

    engine::SocketIo& _network;
    AuthService& _session;
    ChatConfigBackend& _history;
    std::unique_ptr<engine::SocketIoClient> _socket;
    bool _hasNewToken = false;  // since the last connection; a refusal of that one is final
};
