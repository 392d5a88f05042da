#pragma once

#include "backend/accounts/auth_service.hpp"
#include "backend/accounts/token_store.hpp"
#include "backend/modules/save_data.hpp"
#include "backend/save/remote_save_load_service.hpp"
#include "community/chat/chat.hpp"
#include "engine/core/random.hpp"
#include "engine/net/socket_io.hpp"
#include "engine/records/record_members.hpp"
#include "tester.hpp"
#include "toolkit/lists/scenic_list.hpp"

class MatchBackendTester : public BackendTester {
public:
    void Construct(MatchBackend& matches) { _matches = &matches; }

    void FindMatch() { ask(_matches->FindMatch()); }
    void FinishMatch() { ask(_matches->FinishMatch(text(matchID), text(winnerID))); }
    void GetMatches() { ask(_matches->GetMatches(0, now(), value(skip), value(limit))); }
    void UpdateGameData() { ask(_matches->UpdateGameData(text(gameData))); }
    void GetGameData() { ask(_matches->GetGameData(text(userID))); }
    void GetRank() { ask(_matches->GetRank(text(userID))); }
    void GetRanks() { ask(_matches->GetRanks(value(league), value(skip), value(limit))); }

private:
    InputRef matchID, winnerID, league, skip, limit, userID, gameData;
    MatchBackend* _matches = nullptr;
    DESCRIBE(MatchBackendTester,
             (matchID, winnerID, league, skip, limit, userID, gameData, FindMatch, FinishMatch, GetMatches,
              UpdateGameData, GetGameData, GetRank, GetRanks),
             BackendTester)
};

class SeasonBackendTester : public BackendTester {
public:
    void Construct(SeasonBackend& seasons, const engine::DeviceInfo& device) {
        _seasons = &seasons;
        _datePattern = DatePatternOf(device);
    }

    void GetCurrentSeason() { ask(_seasons->GetCurrentSeason()); }
    void GetSeason() { ask(_seasons->GetSeason(value(seasonID))); }
    void AddSeason() {
        const auto start = dateIn(seasonStart), end = dateIn(seasonEnd);
        if (start && end) ask(_seasons->AddSeason({value(seasonID), *start, *end, text(reward)}));
        else _addButton->Refuse();
    }
    void AddScore() { ask(_seasons->AddScore(value(seasonID), value(score))); }
    void GetRank() { ask(_seasons->GetRank(value(seasonID))); }
    void GetRanks() { ask(_seasons->GetRanks(value(seasonID), value(from), value(count))); }
    void GetAllSeasons() {
        if (const auto start = dateIn(seasonStart)) ask(_seasons->GetAllSeasons(*start));
        else _allButton->Refuse();
    }

private:
    void OnStart() override {
        for (const InputRef& field : {seasonStart, seasonEnd})
            field->SetText(FormatDate(engine::DateTime::Now(), _datePattern));
    }
    std::optional<double> dateIn(const InputRef& field) const {
        const auto date = ParseDate(text(field), _datePattern);
        if (!date) engine::LogError("There is no valid date in the field.");
        return date ? std::optional(date->ToUnixMilliseconds()) : std::nullopt;
    }

    InputRef seasonID, seasonStart, seasonEnd, reward, score, from, count;
    engine::Ref<engine::Button> _addButton, _allButton;
    SeasonBackend* _seasons = nullptr;
    std::string _datePattern;
    DESCRIBE(SeasonBackendTester,
             (seasonID, seasonStart, seasonEnd, reward, score, from, count, _addButton, _allButton, GetCurrentSeason,
              GetSeason, AddSeason, AddScore, GetRank, GetRanks, GetAllSeasons),
             BackendTester)
};

class ChatConfigBackendTester : public BackendTester {
public:
    void Construct(ChatConfigBackend& chatConfigBackend) { _chatConfigBackend = &chatConfigBackend; }

    void AddChatConfig() { ask(_chatConfigBackend->AddChatConfig(config())); }
    void RemoveChatConfig() { ask(_chatConfigBackend->RemoveChatConfig(config())); }
    void GetChatConfig() { ask(_chatConfigBackend->GetChatConfig(text(rooms))); }
    void GetChatConfigs() { ask(_chatConfigBackend->GetChatConfigs(text(rooms))); }
    void GetAllMessages() { ask(_chatConfigBackend->GetAllMessages(now(), text(rooms), 100)); }
    void GetMissedMessages() { ask(_chatConfigBackend->GetMissedMessages(now(), text(rooms), 100)); }

private:
    ChatServer config() const {
        ChatServer server{{}, text(url), value(port)};
        std::istringstream names(text(rooms));
        for (std::string name; std::getline(names, name, ',');) server.rooms.push_back(name);
        return server;
    }

    InputRef url, port, rooms;
    ChatConfigBackend* _chatConfigBackend = nullptr;
    DESCRIBE(ChatConfigBackendTester,
             (url, port, rooms, AddChatConfig, RemoveChatConfig, GetChatConfig, GetChatConfigs, GetAllMessages,
              GetMissedMessages),
             BackendTester)
};

// Tests a chat room. It has its own connection, separate from the game's chat.
class ChatTester : public engine::Component {
public:
    void Construct(ChatConfigBackend& chatConfigBackend, engine::SocketIo& network, AuthService& session,
                   JWTUtil& tokens) {
        _chatConfigBackend = &chatConfigBackend;
        _tokens = &tokens;
        chat.emplace(network, session, chatConfigBackend);
    }

    void Connect() {
        _chatConfigBackend->GetChatConfig(room->Text())
            .Then({this, &ChatTester::onConfig}, {this, &ChatTester::onNoConfig});
    }
    void Disconnect() {
        if (chat->IsConnected()) chat->Disconnect();
        else _disconnectButton->Refuse();
    }
    void Send() {
        const std::optional<TokenData> sender = _tokens->GetTokenData();
        if (!chat->IsConnected() || !sender) return _sendButton->Refuse();
        chat->Send({{sender->userId, sender->name, sender->profileImageURL},
                    {chatConfig.rooms.front()},
                    message->Text(),
                    engine::DateTime::UtcNow().ToUnixMilliseconds()});
    }

private:
    void OnEnabled() override {
        _listening[0] = chat->OnConnect.Subscribe({this, &ChatTester::onConnect});
        _listening[1] = chat->OnDisconnect.Subscribe({this, &ChatTester::onDisconnect});
        _listening[2] = chat->OnError.Subscribe(this, [this](const std::string&) { append("Error"); });
        _listening[3] = chat->OnInfo.Subscribe(
            this, [this](const ChatInfo& info) { append(Format("[Chat+ChatInfo - User {0}]", info.userCount)); });
        _listening[4] =
            chat->OnMessage.Subscribe(this, [this](const ChatMessage& message) { append(ToText(message)); });
        if (chat->IsConnected()) onConnect();  // the connection may have been made while this panel was disabled
    }
    void OnDisabled() override { _listening = {}; }

    void onConfig(const GetChatConfigResponse& answer) {
        if (answer.configs.empty() || answer.configs.front().rooms.empty()) return onNoConfig();
        chatConfig = answer.configs.front();
        if (chat->IsConnected()) chat->Disconnect();
        chat->Connect(chatConfig);
    }
    void onNoConfig() {
        engine::LogWarning("Error Connect");
        append("No chat configuration");
    }

    void onConnect() {
        append("Connect");
        engine::LogInfo("Connected");
        chat->Join({chatConfig.rooms.front()});
    }
    void onDisconnect() {
        append("Disconnect");
        engine::LogInfo("Disconnected");
    }

    void append(const std::string& line) { conversation->SetText(conversation->Text + line + '\n'); }

    InputRef room, message;
    engine::Ref<engine::Label> conversation;
    engine::Ref<engine::Button> _disconnectButton, _sendButton;

    ChatServer chatConfig;  // the result of the latest request
    std::optional<Chat> chat;
    ChatConfigBackend* _chatConfigBackend = nullptr;
    JWTUtil* _tokens = nullptr;
    std::array<engine::Subscription, 5> _listening;
    DESCRIBE(ChatTester, (room, message, conversation, _disconnectButton, _sendButton, Connect, Disconnect, Send))
};

// The requests for the own account and, below them, those of administrators. A log-in of either kind replaces the token
// with which all pages ask.
class AccountTester : public BackendTester {
public:
    void Construct(AuthBackend& accounts, AuthService& session, AdminService& administration) {
        _accounts = &accounts;
        _session = &session;
        _administration = &administration;
    }

    void LogIn() { ask(_session->LoginUser({text(_userId), text(_pin)})); }
    void LogOut() {
        _session->Logout();
        tell("Logged out");
    }
    void RenewToken() { ask(_session->RefreshToken()); }
    void GetPin() { _accounts->GetPin().Then({this, &AccountTester::onPin}, {this, &AccountTester::onError}); }
    void GetOwnProfile() { ask(_accounts->GetProfile()); }
    void GetProfile() { ask(_accounts->GetProfile(text(_userId))); }
    void UpdateProfile() { ask(_accounts->UpdateProfile({.userName = given(_name), .email = given(_email)})); }
    void UpdateSocialData() { ask(_accounts->UpdateSocialData({text(_network), text(_networkId), "", "", ""})); }

    void LogInAdministrator() { ask(_administration->AdminLoginUser({text(_userId), text(_pin)})); }
    void RenewAdministratorsToken() { ask(_administration->RefreshToken()); }
    void CreateFirstAdministrator() { ask(_administration->CreateDefaultAccount()); }
    void CreateAdministrator() {
        _administration->CreateAccount({.name = text(_name), .email = text(_email)})
            .Then({this, &AccountTester::onAdministrator}, {this, &AccountTester::onError});
    }
    void Remove() { ask(_administration->DeleteUser(text(_userId), false)); }
    void Ban() { ask(_administration->DeleteUser(text(_userId), true)); }
    void Pardon() { ask(_administration->DeleteBan(given(_userId), given(_networkId), given(_email))); }
    void ListBans() { ask(_administration->GetBannedUsers({}, {})); }
    void ChangeSave() try {
        const PatchObject change{"replace", text(_path), engine::Json::Parse(text(_value))};
        ask(_administration->UpdateValues(text(_key), {change}, text(_userId)));
    } catch (const engine::JsonError& error) {
        tell(error.what());
    }

private:
    static std::optional<std::string> given(const InputRef& field) {
        return text(field).empty() ? std::nullopt : std::optional(text(field));
    }
    void onPin(const GetPinResponse& answer) {
        tell(ToText(answer));
        show("PIN " + answer.pin);
    }
    void onAdministrator(const LoginResponse& answer) {
        tell(ToText(answer));
        show(Format("{0} can log in with PIN {1}", text(_name), answer.pin));
    }

    InputRef _userId, _pin, _name, _email, _network, _networkId, _key, _path, _value;
    AuthBackend* _accounts = nullptr;
    AuthService* _session = nullptr;
    AdminService* _administration = nullptr;
    DESCRIBE(AccountTester,
             (_userId, _pin, _name, _email, _network, _networkId, _key, _path, _value, LogIn, LogOut, RenewToken,
              GetPin, GetOwnProfile, GetProfile, UpdateProfile, UpdateSocialData, LogInAdministrator,
              RenewAdministratorsToken, CreateFirstAdministrator, CreateAdministrator, Remove, Ban, Pardon, ListBans,
              ChangeSave),
             BackendTester)
};

// Tests loading and saving on the server. Careful: its Save replaces the account's save game by an empty one.
class BackendTestSaveLoad : public BackendTester {
public:
    void Construct(RemoteSaveLoadService& saves) {
        _saves = &saves;
        Keep(saves.OnLoadingSucceeded.Subscribe({this, &BackendTestSaveLoad::showContainer}));
    }
    void Save() {
        LocalData empty = _saves->Container();
        // Without the counts, the server would take it for an outdated save.
        std::erase_if(empty.Data, [](const auto& record) { return record.first != SaveOrder::Key; });
        empty.Increment = 100;
        _saves->Initialize(empty);
        ask(_saves->Save());
    }
    void Load() { ask(_saves->Load()); }

private:
    void showContainer() {
        _inputField->SetText(engine::WithoutSecrets(engine::StringSerializationAPI::Serialize(_saves->Container())));
    }

    InputRef _inputField;
    RemoteSaveLoadService* _saves = nullptr;
    DESCRIBE(BackendTestSaveLoad, (_inputField, Save, Load), BackendTester)
};

// Writes values of three types into a file, and reads them again.
class SaveLoadTest : public engine::Component {
private:
    void OnStart() override {
        using Numbers = std::map<std::string, int>;
        Quillop::Modules::SaveData data;
        data.Set("stringKey", "helloWorld");
        data.Set("intKey", 1);
        data.Set("dictKey", Numbers{{"test1", 1}, {"test2", 2}});
        tell("SaveData has " + std::to_string(data.Count()) + " entries");
        saveLoad->Save(data);
        saveLoad->Load([this](const Quillop::Modules::SaveData& loaded) {
            tell("Loaded Data");
            tell("stringKey = " + loaded.Get<std::string>("stringKey"));
            tell("dictkey count = " + std::to_string(loaded.Get<Numbers>("dictKey").size()));
        });
    }
    void tell(const std::string& line) {
        engine::LogInfo(line);
        _lines->SetText(_lines->Text + line + '\n');
    }

    engine::Ref<Quillop::Modules::SaveLoad> saveLoad;
    engine::Ref<engine::Label> _lines;
    DESCRIBE(SaveLoadTest, (saveLoad, _lines))
};

struct TestRanking {
    struct RankingUser {
        std::string Name;
        int KingdomLevel = 0;
        engine::SpriteName Image;
    };
    RankingUser User;
    int Rank = 0, Points = 0;
};

class TestRankingItem : public ScenicListItem<TestRanking> {
public:
    static constexpr auto OwnName = "You";

private:
    void onSet(const TestRanking& ranking) override {
        nameText->SetText(ranking.User.Name);
        kingdomLevelText->SetText(std::to_string(ranking.User.KingdomLevel));
        pointsText->SetText(std::to_string(ranking.Points));
        rankText->SetText(std::to_string(ranking.Rank));
        userImage->Sprite = ranking.User.Image;
        if (selector) selector->SetActive(ranking.User.Name == OwnName);
    }

    engine::Ref<engine::Label> nameText, kingdomLevelText, pointsText, rankText;
    engine::Ref<engine::Image> userImage;
    engine::Ref<engine::Node> selector;
    DESCRIBE(TestRankingItem, (nameText, kingdomLevelText, pointsText, rankText, userImage, selector),
             ScenicListItem<TestRanking>)
};

class TestRankings : public ScenicList<TestRanking> {
    DESCRIBE(TestRankings, (), ScenicList<TestRanking>)
};

class RankingTest : public engine::Component {
    void OnStart() override {
        engine::RandomGenerator random;
        for (int i = 0; i < ranks; ++i) rankings->Add({{{"Somebody", random.Below(101), sprite}, i + 1, 10 * i + 10}});
        rankings->Add({{{TestRankingItem::OwnName, 0, sprite}, 100, 10000}});
    }

    engine::Ref<TestRankings> rankings;
    engine::SpriteName sprite;
    int ranks = 10;
    DESCRIBE(RankingTest, (rankings, sprite, ranks))
};
