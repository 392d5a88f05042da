#pragma once
#include "backend/wire_records.hpp"

namespace engine {
class Preferences;
class Secrets;
}

// Entries of the preferences that are encrypted on the disk. Plain entries of older versions can still be read.
class ProtectedPreferences {
public:
    ProtectedPreferences(engine::Preferences& all, engine::Secrets& secrets) : All(all), _secrets(secrets) {}
    engine::Preferences& All;

    std::string Get(const std::string& key) const;  // empty if it is missing, or was encrypted on another machine
    void Set(const std::string& key, const std::string& secret);

private:
    engine::Secrets& _secrets;
};

// Stores the token that identifies the player to the server.
class JWTUtil {
public:
    explicit JWTUtil(ProtectedPreferences& preferences) : _preferences(preferences) {}

    void SaveUserToken(const std::string& token);
    std::string GetUserToken() const;
    bool IsUserTokenAvailable() const { return !GetUserToken().empty(); }
    void DeleteUserToken();

    // The payload of a token; empty if the token cannot be read.
    static std::optional<std::string> GetSerializedTokenData(const std::string& token);
    static std::optional<TokenData> GetTokenData(const std::string& token);
    std::optional<TokenData> GetTokenData() const;  // reads the stored token

private:
    ProtectedPreferences& _preferences;
};
