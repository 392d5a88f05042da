#pragma once
#include "client.hpp"

// Which server has which rooms.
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

// Where the chat's rooms are, and what was said in them.
class ChatConfigBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<GetChatConfigResponse> GetChatConfig(const std::string& room);
    Request<GetChatConfigResponse> GetChatConfigs(const std::string& room);
    Request<BaseResponse> AddChatConfig(const ChatServer& config);
    Request<BaseResponse> RemoveChatConfig(const ChatServer& config);
    Request<ChatMessages> GetAllMessages(double timestamp, const std::string& room, int count);  // from then backwards
    Request<ChatMessages> GetMissedMessages(double timestamp, const std::string& room, int count);
};
