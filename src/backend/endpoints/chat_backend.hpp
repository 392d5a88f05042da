#pragma once
#include "client.hpp"

// A chat server and the rooms on it.
struct ChatServer {
    std::vector<std::string> rooms;
    std::string url;
    int port = 0;
    DESCRIBE(ChatServer, (rooms, url, port))
};

struct ChatMessages : BaseResponse {
    std::vector<ChatMessage> messages;
    DESCRIBE(ChatMessages, (messages), BaseResponse)
};
struct GetChatConfigResponse : BaseResponse {
    std::vector<ChatServer> configs;
    DESCRIBE(GetChatConfigResponse, (configs), BaseResponse)
};

// Finds the servers of the chat's rooms, and reads earlier messages.
class ChatConfigBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<GetChatConfigResponse> GetChatConfig(const std::string& room);
    Request<GetChatConfigResponse> GetChatConfigs(const std::string& room);
    Request<BaseResponse> AddChatConfig(const ChatServer& config);
    Request<BaseResponse> RemoveChatConfig(const ChatServer& config);
    // The newest messages up to the timestamp.
    Request<ChatMessages> GetAllMessages(double timestamp, const std::string& room, int count);
    Request<ChatMessages> GetMissedMessages(double timestamp, const std::string& room, int count);
};
