/*
 * Keeps the player's token encrypted in the preferences and reads the data inside it. JWTUtil
 * stores the token through ProtectedPreferences, which encrypts on Set and decrypts on Get.
 * Unreadable entries and tokens are logged and come back as empty results, so callers need not
 * catch these errors.
 */
#include "token_store.hpp"

#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/secrets.hpp"

using namespace engine;

static constexpr auto tokenKey = "UserToken";

std::string ProtectedPreferences::Get(const std::string& key) const try {
    if (!All.Has(key)) return "";
    // The second argument is the fallback for an entry that is stored as a number and not as text.
    return _secrets.Reveal(All.GetText(key, std::to_string(All.GetNumber(key))));
} catch (const std::exception& error) {
    LogWarning(key + " cannot be read with the key " + _secrets.KeyFile().string() + " (" + error.what() + ')');
    return "";
}

void ProtectedPreferences::Set(const std::string& key, const std::string& secret) {
    // This does not flush; SaveUserToken does that itself.
    All.SetText(key, _secrets.Protect(secret));
}

// If the disk is full, the token is still used until the game ends.
void JWTUtil::SaveUserToken(const std::string& token) {
    Guard(typeid(*this), [&] {
        _preferences.Set(tokenKey, token);
        _preferences.All.Flush();
    });
}

std::string JWTUtil::GetUserToken() const { return _preferences.Get(tokenKey); }

void JWTUtil::DeleteUserToken() { _preferences.All.Delete(tokenKey); }

// Returning nullopt_t lets both parsers use this, although their optionals hold different types.
static std::nullopt_t invalidToken(const std::runtime_error& error) {
    LogError(std::string("Invalid token! ") + error.what());
    return std::nullopt;
}

std::optional<std::string> JWTUtil::GetSerializedTokenData(const std::string& token) try {
    // In "ab.cd.ef", start is 3 and end is 5, which gives "cd". Without a dot, npos + 1 wraps to
    // 0, the second search fails too, and the token is rejected.
    const std::size_t start = token.find('.') + 1, end = token.find('.', start);
    if (end == token.npos) throw EncodingError("it needs three parts");
    return FromBase64(token.substr(start, end - start));
} catch (const std::runtime_error& error) {
    return invalidToken(error);
}

std::optional<TokenData> JWTUtil::GetTokenData(const std::string& token) try {
    const std::optional<std::string> payload = GetSerializedTokenData(token);
    // The error has already been logged.
    if (!payload) return std::nullopt;
    return FromJson<TokenData>(*payload);
} catch (const std::runtime_error& error) {
    return invalidToken(error);
}

std::optional<TokenData> JWTUtil::GetTokenData() const {
    // A missing token is no error, so it is not parsed and nothing is logged.
    return IsUserTokenAvailable() ? GetTokenData(GetUserToken()) : std::nullopt;
}
