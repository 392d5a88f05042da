#pragma once
// What any screen shows of its player: name, portrait and the level of the kingdom.
#include "engine/core/world.hpp"
#include "shell/texts/localize.hpp"

class KingdomData;
class PlayerAliasViewModel;
class PlayerPicture;

// Shows the player's public name.
class PlayerNameDisplay : public engine::Component {
public:
    void Construct(const PlayerAliasViewModel& alias);

private:
    void show();

    engine::Ref<engine::Label> _playerNameText;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(PlayerNameDisplay, (_playerNameText))
};

// Shows the player's portrait.
class PlayerPortraitDisplay : public engine::Component {
public:
    void Construct(const PlayerAliasViewModel& alias) { _alias = &alias; }

private:
    void OnStart() override;
    void show();

    engine::Ref<PlayerPicture> _playerPortrait;
    const PlayerAliasViewModel* _alias = nullptr;
    DESCRIBE(PlayerPortraitDisplay, (_playerPortrait))
};

// Shows the kingdom's level, as {0} of its text.
class KingdomLevelDisplay : public engine::Component {
public:
    void Construct(const KingdomData& kingdom) { _kingdom = &kingdom; }

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _kingdomLevelText;
    const KingdomData* _kingdom = nullptr;
    DESCRIBE(KingdomLevelDisplay, (_kingdomLevelText))
};
