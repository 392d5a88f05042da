#include "player_displays.hpp"

#include "alias.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/ui/label.hpp"
#include "toolkit/pictures/player_picture.hpp"

void PlayerNameDisplay::Construct(const PlayerAliasViewModel& alias) {
    _alias = &alias;
    Keep(alias.Watch({this, &PlayerNameDisplay::show}));
}

void PlayerNameDisplay::show() { _playerNameText->SetText(_alias->PlayerName()); }

void PlayerPortraitDisplay::OnStart() { Keep(_alias->Watch({this, &PlayerPortraitDisplay::show})); }
void PlayerPortraitDisplay::show() { _playerPortrait->ShowSource(_alias->Image()); }

void KingdomLevelDisplay::OnStart() { Keep(_kingdom->Level.Watch({this, &KingdomLevelDisplay::show})); }
void KingdomLevelDisplay::show() { _kingdomLevelText->SetParameters(*_kingdom->Level); }
