#pragma once
#include "alias.hpp"
#include "backend/request.hpp"

namespace engine {
class Preferences;
}
class DataSaveHandler;
class DeedService;
class ILocalizer;
class KingdomData;
class SocialBackend;
template <class Details> struct Deed;

// The account that is linked to an id of a social network.
struct UserDataReponse : BaseResponse {
    std::string userId;
    int pin = 0;
    std::string token;
};

// Links the account with social networks, and sends the server what other players see of this player.
class SocialConnectsService : public engine::Object {
public:
    using ErrorCallback = engine::DeferredCallback<RequestError>;

    SocialConnectsService(SocialBackend& backend, engine::Preferences& preferences)
        : _backend(backend), _preferences(preferences) {}

    void FindConnectedUserData(SocialKey network, const std::string& socialId,
                               engine::DeferredCallback<UserDataReponse> callback, ErrorCallback errorCallback);
    void ConnectUser(SocialKey network, const std::string& socialId, engine::DeferredCallback<BaseResponse> callback,
                     ErrorCallback errorCallback);
    void DisconnectUser(SocialKey network, engine::DeferredCallback<BaseResponse> callback,
                        ErrorCallback errorCallback);

    Request<BaseResponse> UpdateSocialProfile(const PlayerAliasViewModel& alias, int kingdomLevel);
    Request<BaseResponse> UpdateSocialProfile(const std::string& name, const std::string& imageURL, int kingdomLevel);

    // A name from the wheels is sent as the ids of its two texts, so that all players read it in their own language.
    static std::string GetNameFromBackendName(const std::string& nameFromBackend, const ILocalizer& localizer);
    static std::string GetBackendnameFromWheelname(const std::string& namePrefixId, const std::string& namePostfixId);

private:
    SocialBackend& _backend;
    engine::Preferences& _preferences;
};

// The public profile has changed, and the server has not taken it yet.
struct ProfileUpdate {
    static constexpr auto Kind = "PublicProfile";
    DESCRIBE(ProfileUpdate, ())
};

// Keeps the public profile on the server up to date: a new alias at once, a new kingdom level every few minutes.
class SocialProfileBackendUpdater : public engine::Object, public engine::Hooks {
public:
    static constexpr float UpdateThreshold = 180;  // seconds

    SocialProfileBackendUpdater(const PlayerAliasViewModel& alias, SocialConnectsService& connects,
                                const KingdomData& kingdom, DeedService& deeds, DataSaveHandler& saves);

    void UpdateToBackend();

private:
    void Tick(float seconds) override;
    engine::Routine send(Deed<ProfileUpdate> update);

    const PlayerAliasViewModel& _alias;
    SocialConnectsService& _connects;
    const KingdomData& _kingdom;
    DeedService& _deeds;
    DataSaveHandler& _saves;
    int _changes = 0;
    bool _dirty = false;
    float _secondsTillUpdate = 0;
    engine::Subscription _level;
};
