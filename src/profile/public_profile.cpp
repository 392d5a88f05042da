#include "public_profile.hpp"

#include "backend/accounts/token_store.hpp"
#include "backend/endpoints/auth_backend.hpp"
#include "backend/save/deeds.hpp"
#include "backend/text_forms.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/characters.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/formatting.hpp"
#include "foundation/text_tools.hpp"

template struct engine::RecordText<ProfileUpdate>;

void SocialConnectsService::FindConnectedUserData(SocialKey network, const std::string& socialId,
                                                  engine::DeferredCallback<UserDataReponse> callback,
                                                  ErrorCallback errorCallback) {
    const auto onAnswer = [callback](const LoginResponse& answer) {
        const std::optional<TokenData> payload =
            answer.token.empty() ? std::nullopt : JWTUtil::GetTokenData(answer.token);
        callback({{answer.success}, payload ? payload->userId : "", answer.pin, answer.token});
    };
    _backend.GetSocial(engine::NameOf(network), socialId).Then(onAnswer, errorCallback);
}

void SocialConnectsService::ConnectUser(SocialKey network, const std::string& socialId,
                                        engine::DeferredCallback<BaseResponse> callback, ErrorCallback errorCallback) {
    const std::string key = engine::NameOf(network);
    const auto onAnswer = [&preferences = _preferences, key, socialId, callback](const BaseResponse& answer) {
        callback(answer);
        preferences.SetText(key, socialId);
    };
    _backend.UpdateSocial(key, socialId).Then(onAnswer, errorCallback);
}

void SocialConnectsService::DisconnectUser(SocialKey network, engine::DeferredCallback<BaseResponse> callback,
                                           ErrorCallback errorCallback) {
    const std::string key = engine::NameOf(network);
    const auto onAnswer = [&preferences = _preferences, key, callback](const BaseResponse& answer) {
        callback(answer);
        preferences.Delete(key);
    };
    _backend.RemoveSocial(key).Then(onAnswer, errorCallback);
}

Request<BaseResponse> SocialConnectsService::UpdateSocialProfile(const PlayerAliasViewModel& alias, int kingdomLevel) {
    return UpdateSocialProfile(alias.HasAlias() ? alias.BackendUserName() : "", alias.ImageKey(), kingdomLevel);
}

Request<BaseResponse> SocialConnectsService::UpdateSocialProfile(const std::string& name, const std::string& imageURL,
                                                                 int kingdomLevel) {
    const auto onAnswer = [=](const BaseResponse&) {
        engine::LogInfo(Format("Successfully updated social profile (name {0} | imageURL {1} | kingdomLevel {2})", name,
                               imageURL, kingdomLevel));
    };
    const auto onError = [](const RequestError& error) {
        engine::LogError("Failed to update social profile! " + ToText(error));
    };
    return _backend.UpdateSocialProfile(name, imageURL, kingdomLevel).Then(onAnswer, onError);
}

std::string SocialConnectsService::GetNameFromBackendName(const std::string& nameFromBackend,
                                                          const ILocalizer& localizer) {
    if (nameFromBackend.empty()) return localizer.Localize("account.user.anonymous");
    if (std::ranges::count(nameFromBackend, ';') != 1) return nameFromBackend;
    const std::size_t separator = nameFromBackend.find(';');
    const std::string first = nameFromBackend.substr(0, separator);
    const std::string last = nameFromBackend.substr(separator + 1);
    const bool isFromWheels = engine::ToLower(first).starts_with("account.wheel.names.") &&
                              engine::ToLower(last).starts_with("account.wheel.surnames.");
    return isFromWheels ? localizer.Localize(first) + " " + localizer.Localize(last) : nameFromBackend;
}

std::string SocialConnectsService::GetBackendnameFromWheelname(const std::string& namePrefixId,
                                                               const std::string& namePostfixId) {
    return namePrefixId + ";" + namePostfixId;
}

SocialProfileBackendUpdater::SocialProfileBackendUpdater(const PlayerAliasViewModel& alias,
                                                         SocialConnectsService& connects, const KingdomData& kingdom,
                                                         DeedService& deeds, DataSaveHandler& saves)
    : _alias(alias), _connects(connects), _kingdom(kingdom), _deeds(deeds), _saves(saves) {
    deeds.Register(*this, &SocialProfileBackendUpdater::send);
    _level = kingdom.Level.Subscribe([this] { _dirty = true; });
}

void SocialProfileBackendUpdater::Tick(float seconds) {
    if (_secondsTillUpdate > 0) _secondsTillUpdate -= seconds;
    if (_dirty && _secondsTillUpdate <= 0) UpdateToBackend();
}

void SocialProfileBackendUpdater::UpdateToBackend() {
    _dirty = false;
    _secondsTillUpdate = UpdateThreshold;
    ++_changes;
    if (!_deeds.IsUnderway<ProfileUpdate>()) _deeds.Begin(ProfileUpdate());
    _saves.Save(DataSaveHandler::Shown::No);
}

engine::Routine SocialProfileBackendUpdater::send(Deed<ProfileUpdate> update) {
    int sent = 0;
    do {
        sent = _changes;
        const auto request = _connects.UpdateSocialProfile(_alias, _kingdom.Level);
        co_await request;
        if (request->Failure || !request->Answer.success) co_return;
    } while (sent != _changes);
    _deeds.Finish(update.Id);
}
