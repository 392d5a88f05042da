#include "alias.hpp"

#include "foundation/portraits.hpp"
#include "public_profile.hpp"
#include "shell/texts/localizer.hpp"

static bool isNetwork(AliasType type) { return type == AliasType::Facebook || type == AliasType::GooglePlus; }

PlayerAliasViewModel::PlayerAliasViewModel(PlayerAliasRepository& repository, Localizer& texts,
                                           const PictureKeys& pictures, SocialProfileFacebook& facebook,
                                           SocialProfileGoogle& google)
    : _alias(repository.Data()), _texts(texts), _pictures(pictures), _facebook(facebook), _google(google) {
    for (engine::Event<>* change : {&texts.OnLocalizerReady, &facebook.OnUpdateFinished, &google.OnUpdateFinished})
        Keep(change->Subscribe({this, &PlayerAliasViewModel::notifyOfLook}));
}

void PlayerAliasViewModel::notify(std::initializer_list<PropertyNames> changed) {
    for (const PropertyNames name : changed) PropertyChanged(name);
    Announce();
}

void PlayerAliasViewModel::SetAliasType(::AliasType type) {
    _alias._aliasType = type;
    OnAliasTypeChanged(type);
    if (isNetwork(type)) _alias._socialDefault = knownProfile(type);
    notify({PropertyNames::AliasType, PropertyNames::PlayerName, PropertyNames::ImageKey});
}

void PlayerAliasViewModel::SetNamePrefixId(const std::string& id) {
    _alias._chosenWheelPrefixId = id;
    notify({PropertyNames::PrefixNameId, PropertyNames::PlayerName});
}

void PlayerAliasViewModel::SetNamePostfixId(const std::string& id) {
    _alias._chosenWheelPostfixId = id;
    notify({PropertyNames::PostfixNameId, PropertyNames::PlayerName});
}

void PlayerAliasViewModel::SetImageName(const std::string& id) {
    _alias._chosenWheelImageName = id;
    notify({PropertyNames::ImageName, PropertyNames::ImageKey});
}

std::string PlayerAliasViewModel::WheelImage() const { return _pictures.Resolve(ImageName()).Sprite.Name; }

void PlayerAliasViewModel::SetWheelImage(const std::string& sprite) {
    for (const PortraitData& portrait : _pictures.Portraits().Portraits)
        if (portrait.Sprite.Name == sprite) return SetImageName(portrait.Id);
}

SocialDefault PlayerAliasViewModel::liveProfile(::AliasType network) const {
    if (network == ::AliasType::Facebook) return {_facebook.Name, _facebook.ImageURL, SocialKey::Facebook};
    return {_google.Name, _google.ImageURL, SocialKey::Google};
}

// If the network does not provide name or picture now, those stored when the player chose the network are used.
SocialDefault PlayerAliasViewModel::knownProfile(::AliasType network) const {
    SocialDefault profile = liveProfile(network);
    const std::optional<SocialDefault>& remembered = _alias._socialDefault;
    if (!remembered || remembered->_socialKey != profile._socialKey) return profile;
    if (profile._name.empty()) profile._name = remembered->_name;
    if (profile._imageUrl.empty()) profile._imageUrl = remembered->_imageUrl;
    return profile;
}

std::string PlayerAliasViewModel::NameFrom(::AliasType source) const {
    if (isNetwork(source)) return knownProfile(source)._name;
    if (source == ::AliasType::None || NamePrefixId().empty()) return _texts.Localize("alias.nameunknown");
    return _texts.Localize(NamePrefixId()) + " " + _texts.Localize(NamePostfixId());
}

PictureSource PlayerAliasViewModel::ImageFrom(::AliasType source) const {
    const std::string key = isNetwork(source) ? imageKeyFrom(source) : PortraitId();
    // A picture from the player's own network may have any address.
    if (isNetwork(source) && key.find("://") != key.npos) return {.URL = key};
    return _pictures.Resolve(key);
}

std::string PlayerAliasViewModel::imageKeyFrom(::AliasType source) const {
    if (isNetwork(source)) return knownProfile(source)._imageUrl;
    return source == ::AliasType::Wheel ? ImageName() : "";
}

std::string PlayerAliasViewModel::PortraitId() const {
    const std::vector<PortraitData>& offered = _pictures.Portraits().Portraits;
    return ImageName().empty() && !offered.empty() ? offered.front().Id : ImageName();
}

std::string PlayerAliasViewModel::BackendUserName() const {
    if (isNetwork(AliasType())) return PlayerName();
    if (HasAlias()) return SocialConnectsService::GetBackendnameFromWheelname(NamePrefixId(), NamePostfixId());
    engine::LogError("Can't create backendname.");
    return "";
}
