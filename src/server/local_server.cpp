#include "local_server.hpp"

#include <atomic>
#include <mutex>

#include "accounts.hpp"
#include "chat.hpp"
#include "content.hpp"
#include "database.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/secrets.hpp"
#include "idempotency_store.hpp"
#include "leagues.hpp"
#include "pages.hpp"
#include "publisher.hpp"
#include "rivals.hpp"
#include "saves.hpp"
#include "seasons.hpp"
#include "seeds.hpp"
#include "tokens.hpp"

namespace server {

// All parts of the server. Each uses those that are declared before it. Requests are carried out one at a time, each
// one completely or not at all.
class LocalServer::Services final : Listener::Host {
public:
    explicit Services(const Options& options) : _options(options) {
        using enum Access;
        _routes.Add("GET /time", Anybody, [this](const Call&) { return getTime(); });
        _routes.Add("POST /clock", Anybody, this, &Services::moveClock);
        _routes.Add("GET /user/get", Player, this, &Services::getProfile);
        _routes.Add("GET /version", Anybody,
                    [](const Call&) -> Answer { return Reply().With("version", std::string("1.0.0")); });
        _routes.Add("GET /version/authorizedGet", Player, [this](const Call& call) -> Answer {
            return Reply().WithJson("tokenData", _tokens.ClaimsOf(call.Sent.Authorization));
        });
        _database.Transact([this] { _rivals.Introduce(Content::PicturesPath); });
        _listener.Start(*this);
    }
    ~Services() {
        _listener.Stop();
        keepClock();
    }

private:
    friend class LocalServer;

    // The longest wait for another program is in milliseconds. A short one is enough for requests, because the listener
    // repeats them.
    void transact(const std::function<void()>& work, int longestWait = 100) {
        const std::lock_guard lock(_mutex);
        _database.WaitForOthers(longestWait);
        _database.Transact(work);
    }

    void keepClock() {
        const engine::TimeSpan span{_ticksToMove.exchange(0)};
        const auto move = [&] { transact([&] { _clock.MoveOn(span.TotalMilliseconds()); }); };
        if (span.Ticks && !engine::Guard(typeid(Clock), move)) _ticksToMove += span.Ticks;
    }

    // Does a part of what the rivals have missed, so that requests are answered in between. Returns whether that was
    // all. A failure of the rivals must not block access to save games.
    bool catchUp() {
        keepClock();
        bool isDone = true;
        engine::Guard(typeid(Rivals), [&] {
            try {
                transact([&] { isDone = _rivals.LiveUntil(_clock.Now()); });
            } catch (const DataError& error) {
                if (!error.IsBusy()) throw;
            }
        });
        return isDone;
    }

    Answer Respond(const Request& request) override {
        catchUp();
        return answerOf([&] { return _routes.Respond(request); });
    }

    Admission Admit(const Request& head) override {
        Admission admission;
        admission.Verdict = answerOf([&] {
            admission = _routes.Admit(head);
            return Answer();
        });
        return admission;
    }

    Answer answerOf(const std::function<Answer()>& work) try {
        Answer answer;
        transact([&] { answer = work(); });
        return answer;
    } catch (const Refusal& refusal) {
        return Answer::Failure(refusal.Status, refusal.what());
    } catch (const engine::JsonError& error) {
        return Answer::Failure(400, error.what());
    } catch (const DataError& error) {
        if (error.IsBusy()) return Answer::Failure(Answer::Busy, "another program is using the server's data");
        engine::LogFailure(typeid(LocalServer));
        if (error.IsDiskFull()) return Answer::Failure(507, "the disk is full");
        return Answer::Failure(500, error.IsMoved() ? error.what() : "the server has failed; its log says why");
    } catch (...) {
        engine::LogFailure(typeid(LocalServer));
        return Answer::Failure(500, "the server has failed; its log says why");
    }

    bool TakesSocket(const Request& request) const override { return Chat::IsEntrance(request); }
    void OnOpened(SocketId socket) override { _chat.OnOpened(socket); }
    void OnClosed(SocketId socket) override { _chat.OnClosed(socket); }
    void OnReceived(SocketId socket, const std::string& text) override {
        // Unlike a request, a message is not repeated.
        engine::Guard(typeid(Chat), [&] { transact([&] { _chat.OnReceived(socket, text); }, 1000); });
        sendNewMessages();
    }
    void OnSecond() override {
        _chat.OnSecond();
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(200);
        while (!catchUp() && std::chrono::steady_clock::now() < end) {}
        sendNewMessages();
    }
    // Only what is on the disk is sent, so that no guest sees a message that is gone after an error.
    void sendNewMessages() {
        engine::Guard(typeid(Chat), [this] { transact([this] { _chat.SendNewMessages(); }); });
    }

    Answer getTime() const { return Reply().With("time", std::int64_t(_clock.Now())); }

    Answer moveClock(const Call& call) {
        if (!_options.IsClockMovable) throw Refusal("this server's clock cannot be moved", 403);
        _clock.MoveOn(call.Query.Number("seconds") * Second);
        return getTime();
    }

    // A deleted user gets an empty profile, because after an error the client would retry for ever.
    Answer getProfile(const Call& call) {
        const std::string userId = call.Query.Name("userID");
        const Rank donor = _seasons.RankOf(_seasons.At(_clock.Now()), userId);
        PublicProfile profile{donor.imageURL, donor.level, donor.userName, _leagues.RankOf(userId)};
        if (donor.score > 0) profile.seasonData = donor;
        return Reply().With("profile", profile);
    }

    std::string listAccounts() {
        struct Account {
            std::string Id, Seen, Level, Name;
        };
        const engine::Json texts = ReadJson(_options.DesignFolder / "texts/en/account.json");
        std::string list;
        for (const Account& account : _database.All<Account>(R"(
                 SELECT id, strftime('%Y-%m-%d', seen / 1000, 'unixepoch'), level, name
                 FROM accounts JOIN players USING (id) ORDER BY seen DESC)")) {
            list += account.Id + "  " + account.Seen + "  " + account.Level + ' ';
            for (const std::string& part : Split(account.Name, ';')) {  // wheels give the ids of two texts
                const engine::Json* const text = texts.Find(part);
                list += ' ' + (text ? text->Text : part);
            }
            list += '\n';
        }
        return list;
    }

    const Options _options;
    const Seeds _seeds{_options.DesignFolder, _options.SettingsFile};
    Listener _listener{_options.Port, _options.PublicAddress};
    std::mutex _mutex;
    std::atomic<std::int64_t> _ticksToMove = 0;  // written to the disk later, so that MoveClock never waits for it
    Database _database{engine::Files(_options.DataFolder).PathOf("server.sqlite"), _options.ReserveBytes};
    engine::Secrets _secrets{_options.KeyFolder};
    Clock _clock{_database};
    Tokens _tokens{_database, _clock, _secrets, _options.TokenLife.TotalSeconds()};
    IdempotencyStore _answers{_database};
    Routes _routes{_tokens, _answers};
    Accounts _accounts{
        _routes, _database, _clock, _tokens, _secrets, _seeds.Leagues.StartScore, _options.FirstAdministrator};
    Saves _saves{_routes, _database, _clock};
    Content _content{_routes, _database, _options.DesignFolder,
                     _options.ProjectKey.empty() ? _seeds.Keys.apiKey : _options.ProjectKey};
    Leagues _leagues{_routes, _database, _clock, _content, _seeds.Leagues};
    Seasons _seasons{_routes, _database, _clock, _seeds.Season};
    Chat _chat{_routes, _listener, _database, _clock, _tokens, _seeds.Life.PublicRoom};
    Publisher _publisher{_routes, _database, _clock, _seeds};
    Pages _pages{_routes, _options.DesignFolder, _seeds.Keys};
    Rivals _rivals{_database, _leagues, _seasons, _chat, _seeds};
};

LocalServer::LocalServer(const Options& options) : _services(std::make_unique<Services>(options)) {}
LocalServer::~LocalServer() = default;

int LocalServer::Port() const { return _services->_listener.Port(); }
std::string LocalServer::Address() const { return _services->_listener.Address(); }

void LocalServer::MoveClock(engine::TimeSpan span) { _services->_ticksToMove += span.Ticks; }

std::string LocalServer::RenewPin(const std::string& userId) {
    std::string pin;
    _services->transact([&] { pin = _services->_accounts.RenewPin(userId); });
    return pin;
}

std::string LocalServer::ListAccounts() {
    std::string list;
    _services->transact([&] { list = _services->listAccounts(); });
    return list;
}

void LocalServer::Appoint(const std::string& userId) {
    _services->transact([&] { _services->_accounts.Appoint(userId); });
}

}
