#include "alias_editor.hpp"

#include "engine/core/characters.hpp"
#include "engine/ui/label.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/portraits.hpp"
#include "shop/unlocked_data.hpp"
#include "toolkit/lists/wheels.hpp"
#include "toolkit/pictures/player_picture.hpp"

void AliasViewControl::Construct(PlayerAliasViewModel& alias, const ConfigService& config, const PictureKeys& pictures,
                                 const UnlockedDataService& unlocked) {
    _alias = &alias;
    _config = &config;
    _portraits = &pictures.Portraits();
    _unlocked = &unlocked;
    Keep(_wheel->OnNameChanged.Subscribe({this, &AliasViewControl::onNameChanged}));
    Keep(_wheel->OnSurnameChanged.Subscribe({this, &AliasViewControl::onSurnameChanged}));
    Keep(_wheel->OnImageChanged.Subscribe({this, &AliasViewControl::onImageChanged}));
}

// Filling the wheels suggests a name and a portrait, but does not change the alias.
void AliasViewControl::OnEnabled() {
    fillNames();
    fillPortraits();
}

void AliasViewControl::fillNames() {
    _wheel->WheelControlName->InitializeWheel(_config->WheelNames(), _alias->NamePrefixId());
    _wheel->WheelControlSurname->InitializeWheel(_config->WheelSurnames(), _alias->NamePostfixId());
    if (!_alias->NamePrefixId().empty()) return;
    _alias->SetNamePostfixId(_wheel->WheelControlSurname->SelectedValue);
    _alias->SetNamePrefixId(_wheel->WheelControlName->SelectedValue);
}

void AliasViewControl::fillPortraits() {
    std::vector<std::string> offered;
    std::string chosen;
    for (const PortraitData& portrait : _portraits->Portraits) {
        if (portrait.AutomaticallyUnlocked || _unlocked->IsUnlocked(portrait.Id))
            offered.push_back(portrait.Sprite.Name);
        if (chosen.empty() && engine::ToLower(portrait.Id) == engine::ToLower(_alias->PortraitId()))
            chosen = portrait.Sprite.Name;
    }
    _wheel->WheelControlImage->InitializeWheel(offered, chosen);
    if (chosen.empty() || _alias->ImageName().empty()) _alias->SetWheelImage(_wheel->WheelControlImage->SelectedValue);
}

void AliasViewControl::onNameChanged(const std::string& id) {
    if (id == _alias->NamePrefixId()) return;
    _alias->SetNamePrefixId(id);
    ensureAlias();
}

void AliasViewControl::onSurnameChanged(const std::string& id) {
    if (id == _alias->NamePostfixId()) return;
    _alias->SetNamePostfixId(id);
    ensureAlias();
}

void AliasViewControl::onImageChanged(const std::string& sprite) {
    if (sprite == _alias->WheelImage()) return;
    _alias->SetWheelImage(sprite);
    ensureAlias();
}

void AliasViewControl::ensureAlias() {
    if (!_alias->HasAlias()) _alias->InitDefault();
}

void AliasViewControl::OnLoginSucceeded(AliasType network) {
    if (network != _connecting) return;
    _connecting = AliasType::None;
    _alias->SetAliasType(network);
}

void AliasViewControl::OnDisconnected(AliasType network) {
    if (network == _alias->AliasType()) _alias->SetAliasType(AliasType::Wheel);
}

void AliasSourceRow::OnStart() {
    _toggle->SetCheckedSilently(_alias->AliasType() == _source);
    Keep(_toggle->OnChanged.Subscribe({this, &AliasSourceRow::onToggleChanged}));
    Keep(_alias->Watch({this, &AliasSourceRow::show}));
}

void AliasSourceRow::show() {
    _name->SetText(_alias->NameFrom(_source));
    _picture->ShowSource(_alias->ImageFrom(_source));
    _toggle->SetChecked(_alias->AliasType() == _source);
    const bool hasChoice = _source != AliasType::Wheel || isChoice();
    _choice->SetActive(hasChoice);
    if (_noChoice) (*_noChoice)->SetActive(!hasChoice);
}

bool AliasSourceRow::isChoice() const {
    const auto isKnown = [&](AliasType network) { return !_alias->NameFrom(network).empty(); };
    return _alias->HasAlias() && (isKnown(AliasType::Facebook) || isKnown(AliasType::GooglePlus));
}

void AliasSourceRow::onToggleChanged(bool isOn) {
    if (!isOn || _alias->AliasType() == _source) return;
    engine::LogInfo((_source == AliasType::GooglePlus ? "Google" : engine::NameOf(_source)) + " is Active");
    _alias->SetAliasType(_source);
}
