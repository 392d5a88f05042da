/*
 * Runs one chat connection over a Socket.IO client and translates between its JSON events and
 * typed records. Connect creates the client, attaches the handlers and opens it; incoming events
 * then pass through onEvent to the public events, while Join and Send both go out through emit. If
 * the server refuses the token, it is renewed once and the same client is opened again. A flag
 * shared by the connect and refusal handlers prevents endless renewals. Older messages come from a
 * separate backend and bypass the client.
 */
#include "chat.hpp"

#include "backend/accounts/auth_service.hpp"
#include "backend/text_forms.hpp"
#include "engine/net/socket_io.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/text_tools.hpp"

// "message" is used in both directions, "join" is only sent, and "error" and "info" are only
// received.
static constexpr auto EVENT_ERROR = "error", EVENT_MESSAGE = "message", EVENT_INFO = "info", EVENT_JOIN = "join";

static std::string uriOf(const ChatServer& config) {
    // A port below 1 means that the URL is complete: port 0 gives "url", port 8080 gives
    // "url:8080".
    return config.port < 1 ? config.url : Format("{0}:{1}", config.url, config.port);
}

// Both a value that is not an object and a JsonError while reading end as nullopt, so a malformed
// push cannot throw into the socket's event handling. Other exceptions still pass through.
template <class T> static std::optional<T> readPush(const engine::Json& argument) try {
    if (argument.Kind != engine::Json::Object) return std::nullopt;
    return MetajsonImplementation::Deserialize<T>(engine::ToJson(argument));
} catch (const engine::JsonError&) {
    return std::nullopt;
}

Chat::Chat(engine::SocketIo& network, AuthService& session, ChatConfigBackend& history)
    : _network(network), _session(session), _history(history) {}

Chat::~Chat() = default;

bool Chat::IsConnected() const { return _socket && _socket->IsConnected(); }

void Chat::requireConnection() const {
    if (!IsConnected()) throw std::logic_error("Chat not connected - call connect first");
}

void Chat::Connect(const ChatServer& config) {
    engine::LogInfo("Connect " + uriOf(config));
    if (IsConnected()) throw std::logic_error("Chat already connected - call disconnect first");
    _hasNewToken = false;
    // This also destroys a client that is still trying to connect, since the check above only
    // rejects an established connection.
    _socket = std::make_unique<engine::SocketIoClient>(_network, uriOf(config) + "/socket.io/");
    _socket->Token = [this] { return _session.GetToken(); };
    _socket->OnConnect.Add({this, &Chat::onConnect});
    _socket->OnDisconnect.Add([this] { OnDisconnect(); });
    _socket->OnError.Add([this](const std::string& problem) { OnError(problem); });
    _socket->OnRefused.Add({this, &Chat::onRefused});
    _socket->OnEvent.Add({this, &Chat::onEvent});
    // Opened last, so that no event can occur before its handler is attached.
    _socket->Open();
}

void Chat::Disconnect() {
    engine::LogInfo("Disconnect");
    requireConnection();
    // The member is cleared before Close runs, so a handler that is called meanwhile already sees
    // IsConnected() return false. The client is destroyed at the end of this statement.
    std::exchange(_socket, nullptr)->Close();
}

void Chat::Join(const ChatRoom& room) {
    engine::LogInfo("Join " + ToText(room));
    emit(EVENT_JOIN, MetajsonImplementation::SerializeObject(room));
}

void Chat::Send(const ChatMessage& message) {
    engine::LogInfo("Send " + ToText(message));
    emit(EVENT_MESSAGE, MetajsonImplementation::SerializeObject(message));
}

void Chat::emit(const char* event, std::string record) {
    requireConnection();
    // A missing connection throws, but a record that the client does not accept is only reported
    // through OnError.
    if (!_socket->Emit(event, {engine::Json::String, std::move(record)})) OnError("the record is too long");
}

Request<ChatMessages> Chat::GetMessages(const std::string& room, double timestamp, int count) {
    return _history.GetAllMessages(timestamp, room, count);
}

void Chat::onConnect() {
    // The token was accepted, so a later refusal may renew it once more.
    _hasNewToken = false;
    OnConnect();
}

void Chat::onEvent(const std::string& name, const engine::Json& argument) {
    if (name == EVENT_ERROR) {
        OnError(engine::ToJson(argument));
    } else if (name == EVENT_INFO) {
        if (const std::optional<ChatInfo> info = readPush<ChatInfo>(argument)) OnInfo(*info);
    } else if (name == EVENT_MESSAGE) {
        const std::optional<ChatMessage> message = readPush<ChatMessage>(argument);
        if (message && !message->user.userID.empty()) OnMessage(*message);
        else engine::LogError("A chat message without a readable record was dropped.");
    }
}

// The token may have expired, so a new one is requested. Unless the server refuses that, the connection is tried again
// with the old one after a failure, and the next refusal leads back here.
void Chat::onRefused() {
    if (_hasNewToken) return;
    // The answer may arrive after this object is gone or after Disconnect has cleared the client,
    // so both are checked before use.
    const auto onToken = [self = engine::Ref(this)](const LoginResponse&) {
        if (!self) return;
        self->_hasNewToken = true;
        if (self->_socket) self->_socket->Open();
    };
    const auto onFailure = [self = engine::Ref(this)](const RequestError& error) {
        if (self && self->_socket && !error.IsRefusal()) self->_socket->Retry();
    };
    _session.RefreshToken().Then(onToken, onFailure);
}
