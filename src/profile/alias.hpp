#pragma once
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"
#include "toolkit/pictures/picture_source.hpp"

class Localizer;

BOOST_DEFINE_ENUM_CLASS(AliasType, None, Wheel, Facebook, GooglePlus)
BOOST_DEFINE_ENUM_CLASS(SocialKey, Facebook, Google)

// The player's name and picture in a social network. Empty while the player is not signed in there.
struct SocialProfile {
    std::string Name, ImageURL;
    engine::Event<> OnUpdateFinished;
};
struct SocialProfileFacebook : SocialProfile {};
struct SocialProfileGoogle : SocialProfile {};

// The player's name and picture in a network when the player chose it. Used while that network cannot be reached.
struct SocialDefault {
    std::string _name, _imageUrl;
    SocialKey _socialKey = SocialKey::Facebook;
    DESCRIBE(SocialDefault, (_name, _imageUrl, _socialKey))
};

// The name and portrait that the player has chosen.
struct PlayerAlias {
    static constexpr auto Version = "PlayerAlias_v1";

    std::string _chosenWheelImageName;                        // the id of a portrait
    std::string _chosenWheelPrefixId, _chosenWheelPostfixId;  // ids of texts
    AliasType _aliasType = AliasType::None;
    std::optional<SocialDefault> _socialDefault;
    DESCRIBE(PlayerAlias,
             (_chosenWheelImageName, _chosenWheelPrefixId, _chosenWheelPostfixId, _aliasType, _socialDefault))
};

struct PlayerAliasRepository : GenericDataRepository<PlayerAlias, SaveKey::PlayerAlias> {
    using GenericDataRepository::GenericDataRepository;
};

// How the player appears to others. This is the only class that reads and changes the alias.
//     _alias = alias.Watch({this, &Header::showPlayer});
//     _name->SetText(alias.PlayerName());
//     _portrait->ShowSource(alias.Image());
class PlayerAliasViewModel : public ObservableObject, engine::Subscriber {
public:
    enum class PropertyNames { AliasType, PrefixNameId, PostfixNameId, ImageName, PlayerName, ImageKey };

    PlayerAliasViewModel(PlayerAliasRepository& repository, Localizer& texts, const PictureKeys& pictures,
                         SocialProfileFacebook& facebook, SocialProfileGoogle& google);

    ::AliasType AliasType() const { return _alias._aliasType; }
    bool HasAlias() const { return AliasType() != ::AliasType::None; }
    void SetAliasType(::AliasType type);
    void InitDefault() { SetAliasType(::AliasType::Wheel); }

    const std::string& NamePrefixId() const { return _alias._chosenWheelPrefixId; }
    const std::string& NamePostfixId() const { return _alias._chosenWheelPostfixId; }
    const std::string& ImageName() const { return _alias._chosenWheelImageName; }
    void SetNamePrefixId(const std::string& id);
    void SetNamePostfixId(const std::string& id);
    void SetImageName(const std::string& id);
    std::string PortraitId() const;  // until the player chooses, this is the first portrait
    std::string WheelImage() const;  // the name of its sprite; empty if no portrait has that id
    void SetWheelImage(const std::string& sprite);

    std::string PlayerName() const { return NameFrom(AliasType()); }
    PictureSource Image() const { return ImageFrom(AliasType()); }
    std::string NameFrom(::AliasType source) const;  // empty if the network does not know the player
    PictureSource ImageFrom(::AliasType source) const;

    // The name and the picture in the form in which the server and the chat receive them.
    std::string BackendUserName() const;
    std::string ImageKey() const { return imageKeyFrom(AliasType()); }
    std::string OwnImageKey() const { return HasAlias() ? ImageKey() : PortraitId(); }  // what the player sees

    engine::Event<PropertyNames> PropertyChanged;
    engine::Event<::AliasType> OnAliasTypeChanged;
    engine::Event<> OnFirstChosen;  // raised when a player without a name has chosen one and closes the editor

private:
    void notify(std::initializer_list<PropertyNames> changed);
    void notifyOfLook() { notify({PropertyNames::PlayerName, PropertyNames::ImageKey}); }
    SocialDefault liveProfile(::AliasType network) const;
    SocialDefault knownProfile(::AliasType network) const;
    std::string imageKeyFrom(::AliasType source) const;

    PlayerAlias& _alias;
    const Localizer& _texts;
    const PictureKeys& _pictures;
    const SocialProfile &_facebook, &_google;
};
