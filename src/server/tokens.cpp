/*
 * Issues signed tokens for accounts and checks the ones that come back with requests. Issue puts
 * an account's data and an expiry time into the claims and signs them; ClaimsOf verifies that
 * signature before it decodes anything, and Check goes on to the expiry and the account itself.
 * Both directions use one key, which the constructor takes from the database or creates there.
 */
#include "tokens.hpp"

#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "database.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/secrets.hpp"
#include "routes.hpp"

namespace server {

static std::string signingKey(Database& database, engine::Secrets& secrets) {
    std::string key;
    database.Transact([&] {  // because two servers that start together need the same key
        try {
            if (const auto kept = database.Kept<std::string>("signing key")) {
                key = secrets.Reveal(*kept);
                return;
            }
        } catch (const engine::CipherError&) {
            // Falls through to a fresh key, which is then kept under the same name.
            engine::LogWarning("the server's data were sealed with another key: its accounts cannot log in");
        }
        key = engine::RandomBytes(32);
        database.Keep("signing key", secrets.Protect(key));
    });
    return key;
}

Tokens::Tokens(Database& database, const Clock& clock, engine::Secrets& secrets, double lifeSeconds)
    : _database(database), _clock(clock), _lifeSeconds(lifeSeconds), _key(signingKey(database, secrets)) {}

std::string Tokens::Issue(const std::string& userId) const {
    // Claims hold seconds, so the clock's value is divided by Second here and Check multiplies by
    // it again.
    const double now = _clock.Now() / Second;
    const auto claims = _database.First<TokenData>(
        "SELECT id, ?, ?, locale, picture, name FROM accounts JOIN players USING (id) WHERE id = ?", now,
        now + _lifeSeconds, userId);
    const std::string text = engine::ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + '.' +
                             engine::ToBase64Url(engine::ToJson(claims.value()));
    return text + '.' + signatureOf(text);
}

std::string Tokens::ClaimsOf(std::string_view authorization) const {
    constexpr std::string_view scheme = "Bearer ";
    if (!authorization.starts_with(scheme)) throw Refusal("log in first", 401);
    const std::vector<std::string> parts = Split(authorization.substr(scheme.size()), '.');
    // The count is tested first, because the indices need three parts. The signature is computed
    // anew over the first two parts and their dot, just as Issue did.
    if (parts.size() != 3 || !IsSameSecret(parts[2], signatureOf(parts[0] + '.' + parts[1])))
        throw Refusal("this server has not signed the token", 401);
    return engine::FromBase64(parts[1]);
}

Tokens::Bearer Tokens::Check(std::string_view authorization) const {
    const auto claims = engine::FromJson<TokenData>(ClaimsOf(authorization));
    // A token issued at second 1000 for 3600 seconds is refused from second 4600 on.
    if (double(claims.exp) * Second <= _clock.Now()) throw Refusal("the token has expired", 401);
    // Administrator rights come from the database and not from the token, so a change applies to
    // tokens already issued.
    const auto bearer = _database.First<Bearer>("SELECT id, isAdministrator FROM accounts WHERE id = ?", claims.userId);
    if (!bearer) throw Refusal("the account is gone", 401);
    return *bearer;
}

std::string Tokens::signatureOf(const std::string& text) const {
    return engine::ToBase64Url(Hmac(text, _key, engine::Hash::Sha256));
}

}
