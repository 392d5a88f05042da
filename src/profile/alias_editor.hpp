#pragma once
#include "alias.hpp"
#include "engine/ui/button.hpp"

namespace engine {
class Label;
}
class ConfigService;
class PlayerPicture;
class UnlockedDataService;
class Wheel;

// The editor of the alias. It fills the three wheels, and stores what the player selects on them.
class AliasViewControl : public engine::Component {
public:
    void Construct(PlayerAliasViewModel& alias, const ConfigService& config, const PictureKeys& pictures,
                   const UnlockedDataService& unlocked);

    // Called by the connect buttons of the networks. If the player connects a network here, the alias is taken from it.
    // One that is connected after the editor was left changes nothing.
    void OnConnectClicked(AliasType network) { _connecting = network; }
    void OnLoginSucceeded(AliasType network);
    void OnDisconnected(AliasType network);

private:
    void OnEnabled() override;
    void OnDisabled() override { _connecting = AliasType::None; }
    void fillNames();
    void fillPortraits();
    void onNameChanged(const std::string& id);
    void onSurnameChanged(const std::string& id);
    void onImageChanged(const std::string& sprite);
    void ensureAlias();

    engine::Ref<Wheel> _wheel;
    PlayerAliasViewModel* _alias = nullptr;
    const ConfigService* _config = nullptr;
    const PortraitDatabase* _portraits = nullptr;
    const UnlockedDataService* _unlocked = nullptr;
    AliasType _connecting = AliasType::None;
    DESCRIBE(AliasViewControl, (_wheel, OnConnectClicked, OnLoginSucceeded, OnDisconnected))
};

// One source of the alias in the editor: shows its name and picture, and a switch to choose it. The name of the wheels
// has no switch while there is no other one to choose, nor while the player has no name: Done chooses it anyway.
class AliasSourceRow : public engine::Component {
public:
    void Construct(PlayerAliasViewModel& alias) { _alias = &alias; }

private:
    void OnStart() override;
    void show();
    void onToggleChanged(bool isOn);
    bool isChoice() const;  // whether there is another name than that of the wheels

    AliasType _source = AliasType::Wheel;
    engine::Ref<engine::Node> _choice;                   // the switch with its text
    std::optional<engine::Ref<engine::Node>> _noChoice;  // the text while there is only one name
    engine::Ref<engine::Toggle> _toggle;
    engine::Ref<engine::Label> _name;
    engine::Ref<PlayerPicture> _picture;
    PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(AliasSourceRow, (_source, _choice, _noChoice, _toggle, _name, _picture))
};
