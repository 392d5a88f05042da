#include "accounts.hpp"

#include <algorithm>
#include <cstring>

#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "content.hpp"
#include "database.hpp"
#include "engine/core/describe.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/secrets.hpp"
#include "saves.hpp"
#include "tokens.hpp"

namespace server {

struct Ban {
    std::string _id, userId;
    std::int64_t banTime = 0;
    std::string socialContext, socialProfileId, email;
    DESCRIBE(Ban, (_id, userId, banTime, socialContext, socialProfileId, email))
};

static constexpr std::size_t pinDigits = 9;

// The first digit is not 0, because the PIN is sent as a number.
static std::string newPin() {
    std::uint64_t number = 0;
    std::memcpy(&number, engine::RandomBytes(sizeof number).data(), sizeof number);
    return std::to_string(100'000'000 + number % 900'000'000);
}

static bool isPin(const std::string& text) {
    return text.size() >= 6 && text.size() <= pinDigits && text[0] != '0' &&
           text.find_first_not_of("0123456789") == text.npos;
}

static std::optional<std::string> ifGiven(const Fields& fields, std::string_view name,
                                          std::size_t longest = Fields::Short) {
    return fields.Has(name) ? std::optional(fields.Line(name, longest)) : std::nullopt;
}

static std::string networkOf(const Fields& body) {
    const std::string network = body.Name("socialKey");
    if (network != "Facebook" && network != "Google") throw Refusal("there is no such social network");
    return network;
}

Accounts::Accounts(Routes& routes, Database& database, const Clock& clock, const Tokens& tokens,
                   engine::Secrets& secrets, int startScore, std::optional<Credentials> firstAdministrator)
    : _database(database),
      _clock(clock),
      _tokens(tokens),
      _secrets(secrets),
      _startScore(startScore),
      _firstAdministrator(std::move(firstAdministrator)) {
    if (_firstAdministrator && !isPin(_firstAdministrator->Pin))
        throw std::invalid_argument("the administrator needs a PIN of 6 to 9 digits that does not begin with 0");

    using enum Access;
    routes.Add("PUT /user/create", Anybody, this, &Accounts::create);
    routes.Add("POST /user/login", Anybody, this, &Accounts::logIn);
    routes.Add("GET /user/refreshtoken", Player, this, &Accounts::refreshToken);
    routes.Add("GET /user/pin", Player, this, &Accounts::getPin);
    routes.Add("GET /user/profile", Player, this, &Accounts::getProfile);
    routes.Add("POST /user/update", Player, this, &Accounts::updateProfile);
    routes.Add("POST /user/updateSocialData", Player, this, &Accounts::updateSocialData);
    routes.Add("POST /user/getSocial", Player, this, &Accounts::findLinked);
    routes.Add("POST /user/updateSocial", Player, this, &Accounts::link);
    routes.Add("POST /user/removeSocial", Player, this, &Accounts::unlink);

    routes.Add("POST /admin/createDefaultAccount", Anybody, this, &Accounts::createFirstAdministrator);
    routes.Add("POST /admin/login", Anybody, this, &Accounts::logInAdministrator);
    routes.Add("POST /admin/createAccount", Administrator, this, &Accounts::createAdministrator);
    routes.Add("GET /admin/refreshtoken", Administrator, this, &Accounts::refreshToken);
    routes.Add("DELETE /admin/deleteUser", Administrator, this, &Accounts::deleteUser);
    routes.Add("GET /admin/getBannedUsers", Administrator, this, &Accounts::listBans);
    routes.Add("DELETE /admin/deleteBan", Administrator, this, &Accounts::deleteBan);
}

void Accounts::add(const std::string& userId, const std::string& pin, const std::string& locale) {
    if (!_database.Run("INSERT OR IGNORE INTO players (id) VALUES (?)", userId)) throw Refusal("this name is taken");
    _database.Run("INSERT INTO accounts (id, sealedPin, seen, locale) VALUES (?, ?, ?, ?)", userId,
                  _secrets.Protect(pin), _clock.Now(), locale);
}

std::optional<std::string> Accounts::pinOf(const std::string& userId) const {
    const auto sealed = _database.First<std::string>("SELECT sealedPin FROM accounts WHERE id = ?", userId);
    return sealed ? std::optional(_secrets.Reveal(*sealed)) : std::nullopt;
}

Answer Accounts::keysOf(const std::string& userId) const {
    Answer keys = Reply().With("token", _tokens.Issue(userId)).With("pin", std::stoi(pinOf(userId).value()));
    keys.IsSecret = true;
    return keys;
}

std::string Accounts::RenewPin(const std::string& userId) {
    const std::string pin = newPin();
    return _database.Run("UPDATE accounts SET sealedPin = ? WHERE id = ?", _secrets.Protect(pin), userId) ? pin : "";
}

bool Accounts::showsTokenOf(const Call& call, const std::string& userId) const try {
    constexpr std::string_view cookie = "lastToken=";
    std::string token = call.Sent.Authorization;  // older games send it there
    if (call.Sent.Cookie.starts_with(cookie)) token = "Bearer " + call.Sent.Cookie.substr(cookie.size());
    return engine::FromJson<TokenData>(_tokens.ClaimsOf(token)).userId == userId;
} catch (const Refusal&) {
    return false;
}

// Failures are counted separately for callers with a token of the account, and for each network from which the others
// come, so that strangers cannot lock the owner out. All networks together may guess so seldom that a PIN of nine
// digits stands for centuries. A shorter one, which only the first administrator can have, has one count for all
// networks.
Answer Accounts::admit(const Call& call, const std::string& userId, const std::string& pin) {
    const Moment now = _clock.Now();
    const auto right = pinOf(userId);
    const bool isOwner = showsTokenOf(call, userId), isLong = right && right->size() == pinDigits;
    const std::string caller = isOwner || !isLong ? userId : userId + ' ' + call.Sent.Network;
    RateLimiter& failures = isOwner ? _owners : _strangers;
    if (failures.IsTooFast(caller, now) || (!isOwner && _allStrangers.IsTooFast(userId, now)))
        throw Refusal("too many log-ins have failed; try again later", 429);
    if (!right || !IsSameSecret(pin, *right)) {
        if (right) failures.Count(caller, now);
        if (right && !isOwner) _allStrangers.Count(userId, now);
        throw Refusal("the user id or the PIN is wrong", 401);
    }
    failures.Forget(caller);
    _database.Run("UPDATE accounts SET seen = ? WHERE id = ?", _clock.Now(), userId);
    return keysOf(userId);
}

// The requests about players.

// Only the log tells the owner that newcomers are refused.
void Accounts::refuseNewcomer(const std::string& reason, unsigned status) {
    const Moment now = _clock.Now();
    if (!_refusalsLogged.IsTooFast(reason, now)) {
        _refusalsLogged.Count(reason, now);
        engine::LogWarning("a new player was refused: " + reason);
    }
    throw Refusal(reason, status);
}

// Another account is only made if the disk has room for all that it and the earlier ones may ever store. So strangers
// cannot take the room of those who play.
Answer Accounts::create(const Call& call) {
    const int earlier = *_database.First<int>("SELECT count(*) FROM accounts");
    if (earlier > 0 && !_database.HasRoomFor((earlier + 1.0) * Saves::MaxAccountBytes))
        refuseNewcomer("the disk has no room for another account", 507);
    const Moment now = _clock.Now();
    const std::string& network = call.Sent.Network;
    if (_newAccountsOfNetwork.IsTooFast(network, now))
        refuseNewcomer("too many accounts were made from one network; try again later", 429);
    if (_newAccounts.IsTooFast("", now)) refuseNewcomer("too many accounts were made; try again later", 429);
    const std::string userId = engine::ToHex(engine::RandomBytes(12));
    add(userId, newPin(), call.Query.Text("locale"));
    _database.Run("UPDATE players SET score = ? WHERE id = ?", _startScore, userId);
    _newAccounts.Count("", now);
    if (!network.empty()) _newAccountsOfNetwork.Count(network, now);
    return keysOf(userId);
}

Answer Accounts::logIn(const Call& call) {
    const Fields body = call.Body();
    return admit(call, body.Text("userId"), body.Text("pin"));
}

Answer Accounts::refreshToken(const Call& call) const { return Reply().With("token", _tokens.Issue(call.UserId)); }

Answer Accounts::getPin(const Call& call) const { return Reply().With("pin", pinOf(call.UserId)); }

Answer Accounts::getProfile(const Call& call) const {
    return Reply().With("user", _database.First<ResponseUserDocument>(R"(
        SELECT id, socialProfileId, name, picture, socialContext, profileLink,
               strftime('%Y-%m-%dT%H:%M:%SZ', seen / 1000, 'unixepoch')
        FROM accounts JOIN players USING (id) WHERE id = ?)",
                                                                      call.UserId));
}

// Other players' games show the picture, so it must not lead them to another server.
static std::optional<std::string> pictureIn(const Fields& fields, std::string_view name) {
    const auto picture = ifGiven(fields, name, Fields::Address);
    if (!picture) return {};
    std::string_view file = *picture;
    if (file.starts_with(Content::PicturesPath)) file.remove_prefix(std::string_view(Content::PicturesPath).size());
    return file.find_first_of("/:") == file.npos ? *picture : "";
}

// The public profile and the account's own one have the same path, but different names for the name and the picture.
Answer Accounts::updateProfile(const Call& call) {
    const Fields body = call.Body();
    auto name = ifGiven(body, body.Has("name") ? "name" : "userName");
    if (name) name = NameToShow(*name);
    const auto picture = pictureIn(body, body.Has("imageURL") ? "imageURL" : "pictureURL");
    _database.Run("UPDATE players SET name = ifnull(?, name), picture = ifnull(?, picture) WHERE id = ?", name, picture,
                  call.UserId);
    if (body.Has("level")) _database.Run("UPDATE players SET level = ? WHERE id = ?", body.Count("level"), call.UserId);
    _database.Run("UPDATE accounts SET locale = ifnull(?, locale), email = ifnull(?, email) WHERE id = ?",
                  ifGiven(body, "locale"), ifGiven(body, "email"), call.UserId);
    return getProfile(call);
}

// The requests about social networks.

void Accounts::refuseIfBanned(const std::string& socialId) const {
    if (_database.First<int>("SELECT 1 FROM bans WHERE socialProfileId = ?", socialId))
        throw Refusal("this profile is banned", 403);
}

Answer Accounts::updateSocialData(const Call& call) {
    const Fields body = call.Body();
    refuseIfBanned(body.Name("socialProfileId"));
    _database.Run("UPDATE accounts SET socialContext = ?, socialProfileId = ?, profileLink = ? WHERE id = ?",
                  body.Text("socialContext"), body.Name("socialProfileId"), body.Text("profileURL", Fields::Address),
                  call.UserId);
    _database.Run("UPDATE players SET picture = ifnull(?, picture) WHERE id = ?", pictureIn(body, "pictureURL"),
                  call.UserId);
    return Reply();
}

// A social id comes without any proof, so it never gives access to the account of an administrator.
Answer Accounts::findLinked(const Call& call) const {
    const Fields body = call.Body();
    const auto linked = _database.First<std::string>(R"(
        SELECT id FROM links JOIN accounts ON id = account
        WHERE network = ? AND socialId = ? AND (NOT isAdministrator OR id = ?))",
                                                     networkOf(body), body.Name("socialID"), call.UserId);
    if (linked) return keysOf(*linked);
    // This answer gives no reason, because the game would treat it as a failure then.
    return Reply(false).With("token", std::string()).With("pin", 0);
}

Answer Accounts::link(const Call& call) {
    const Fields body = call.Body();
    refuseIfBanned(body.Name("socialID"));
    _database.Run("REPLACE INTO links (network, socialId, account) VALUES (?, ?, ?)", networkOf(body),
                  body.Name("socialID"), call.UserId);
    return Reply();
}

Answer Accounts::unlink(const Call& call) {
    _database.Run("DELETE FROM links WHERE network = ? AND account = ?", networkOf(call.Body()), call.UserId);
    return Reply();
}

// The requests of administrators. An administrator without a player's account has the name as id.

void Accounts::Appoint(const std::string& userId) {
    if (!_database.Run("UPDATE accounts SET isAdministrator = 1 WHERE id = ?", userId))
        throw Refusal("there is no account " + userId);
}

Answer Accounts::createFirstAdministrator(const Call&) {
    if (!_firstAdministrator || _database.Kept<bool>("has first administrator"))
        throw Refusal("the server was given no administrator, or has made the account already", 403);
    add(_firstAdministrator->Name, _firstAdministrator->Pin, "");
    Appoint(_firstAdministrator->Name);
    _database.Keep("has first administrator", true);
    return Reply();
}

Answer Accounts::createAdministrator(const Call& call) {
    const Fields body = call.Body();
    const std::string name = body.Name("name");
    if (!std::ranges::all_of(name, [](unsigned char letter) { return std::isalnum(letter); }))
        throw Refusal("a name has only letters and digits");
    add(name, newPin(), body.Text("locale"));
    Appoint(name);
    return keysOf(name);
}

Answer Accounts::logInAdministrator(const Call& call) {
    const Fields body = call.Body();
    const Answer keys = admit(call, body.Text("userName"), body.Text("pin"));
    if (!_database.First<int>("SELECT 1 FROM accounts WHERE id = ? AND isAdministrator", body.Text("userName")))
        throw Refusal("this is no administrator", 403);
    return keys;
}

Answer Accounts::deleteUser(const Call& call) {
    const std::string userId = call.Query.Name("userId");
    const bool isBanned = call.Query.Text("ban") == "true" && _database.Run(R"(
        INSERT INTO bans (account, time, socialContext, socialProfileId, email)
        SELECT id, ?, ifnull(network, socialContext), ifnull(socialId, socialProfileId), email
        FROM accounts LEFT JOIN links ON account = id WHERE id = ?)",
                                                                            _clock.Now(), userId);
    const bool isDeleted =
        _database.Run("DELETE FROM players WHERE id = ? AND id IN (SELECT id FROM accounts)", userId);
    return Reply().With("deleted", isDeleted).With("userId", userId).With("banned", isBanned);
}

Answer Accounts::listBans(const Call& call) const {
    const int from = call.Query.Has("from") ? call.Query.Count("from") : 0;
    const int limit = call.Query.Has("limit") ? call.Query.PageSize("limit") : 100;
    return Reply().With("bannedUsers", _database.All<Ban>(R"(
        SELECT rowid, account, time, socialContext, socialProfileId, email FROM bans LIMIT ? OFFSET ?)",
                                                          limit, from));
}

Answer Accounts::deleteBan(const Call& call) {
    const auto userId = ifGiven(call.Query, "userId"), socialId = ifGiven(call.Query, "socialProfileId"),
               email = ifGiven(call.Query, "email");
    if (!userId && !socialId && !email) throw Refusal("say whose ban is to end");
    return Reply().With("deletedEntries",
                        _database.Run("DELETE FROM bans WHERE account = ? OR socialProfileId = ? OR email = ?", userId,
                                      socialId, email));
}

}
