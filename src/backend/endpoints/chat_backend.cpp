/*
 * Maps the list of chat servers and the stored messages to the endpoints under /chat. Reading puts
 * its arguments into the query, while adding and removing a server send the whole ChatServer as a
 * body.
 */
#include "chat_backend.hpp"

#include "engine/records/record_members.hpp"

// Wraps the server in a member named config, because the body has to be an object with that member
// and not the bare server.
struct ChatConfigRequest {
    ChatServer config;
    DESCRIBE(ChatConfigRequest, (config))
};

Request<GetChatConfigResponse> ChatConfigBackend::GetChatConfig(const std::string& room) {
    return get<GetChatConfigResponse>("/chat/getChatConfig", {{"room", room}});
}
Request<GetChatConfigResponse> ChatConfigBackend::GetChatConfigs(const std::string& room) {
    return get<GetChatConfigResponse>("/chat/getAllChatConfigs", {{"room", room}});
}
Request<BaseResponse> ChatConfigBackend::AddChatConfig(const ChatServer& config) {
    return put<BaseResponse>("/chat/addChatConfig", ChatConfigRequest{config});
}
// Calls send directly, since the base class has no shorthand for a Delete with a body.
Request<BaseResponse> ChatConfigBackend::RemoveChatConfig(const ChatServer& config) {
    return send<BaseResponse>(RequestType::Delete, "/chat/removeChatConfig", ChatConfigRequest{config});
}
Request<ChatMessages> ChatConfigBackend::GetAllMessages(double timestamp, const std::string& room, int count) {
    return get<ChatMessages>("/chat/getChatMessages", {{"timestamp", timestamp}, {"room", room}, {"count", count}});
}
Request<ChatMessages> ChatConfigBackend::GetMissedMessages(double timestamp, const std::string& room, int count) {
    return get<ChatMessages>("/chat/getMissedMessages", {{"timestamp", timestamp}, {"room", room}, {"count", count}});
}

template struct engine::RecordText<ChatRoom>;
template struct engine::RecordText<ChatMessage>;
