#pragma once
#include "backend/wire_records.hpp"

namespace engine {
class Preferences;
class Secrets;
}

// Entries of the preferences that nobody may read on the disk. Those from before their protection are still read.
class ProtectedPreferences {
public:
    ProtectedPreferences(engine::Preferences& all, engine::Secrets& secrets) : All(all), _secrets(secrets) {}
    engine::Preferences& All;

    std::string Get(const std::string& key) const;  // empty if it is missing, or was sealed on another machine
    void Set(const std::string& key, const std::string& secret);

private:
    engine::Secrets& _secrets;
};

// Keeps the token by which the server knows the player.
class JWTUtil {
public:
    explicit JWTUtil(ProtectedPreferences& preferences) : _preferences(preferences) {}

    void SaveUserToken(const std::string& token);
    std::string GetUserToken() const;
    bool IsUserTokenAvailable() const { return !GetUserToken().empty(); }
    void DeleteUserToken();

    // A token's payload, or none if it cannot be read.
    static std::optional<std::string> GetSerializedTokenData(const std::string& token);
    static std::optional<TokenData> GetTokenData(const std::string& token);
    std::optional<TokenData> GetTokenData() const;  // of the stored token

private:
    ProtectedPreferences& _preferences;
};
