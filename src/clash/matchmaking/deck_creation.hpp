#pragma once
#include "battle/sides/player_data.hpp"
#include "military/records/deck_data.hpp"

class KingdomData;
class MilitaryService;
class PlayerAliasViewModel;
namespace engine {
class Scenes;
}
namespace SFL::Clashes {
class IClashNavigationHandler;
}
namespace SFL::Clashes::Matchmaking {
class IMatchHandler;
}

namespace SFL {

// Creates the cards of a battle from the unit ids of a deck. Empty positions and unknown ids are left out.
class DeckCreationService {
public:
    DeckCreationService(const MilitaryService& military, const Clashes::UnitSettings& units,
                        const ConfigService& config)
        : _military(military), _units(units), _config(config) {}

    // A scripted enemy's cards may have levels that no player can reach.
    Clashes::Cards CreateUnitTemplateList(const OpponentDeckData& deck, bool isScripted = false) const;
    // Includes the level bonus of each position.
    Clashes::Cards CreateUnitTemplateList(const MilitaryDeckData::Row& ids) const;

    // All return null for an unknown id.
    Clashes::Card CreateUnitTemplate(const std::string& id, int level, bool isScripted = false) const;
    Clashes::Card CreateUnitTemplate(const std::string& id) const;  // with the level of the player's own card
    Clashes::Card CreateUnitTemplateBySlotIndex(const std::string& id, int slotIndex) const;

private:
    const MilitaryService& _military;
    const Clashes::UnitSettings& _units;
    const ConfigService& _config;
};

// Binds the service for the scene between the search for an opponent and the fight.
class DeckCreationInstaller : public engine::Installer {
    void Install(engine::Container& context) override;
    DESCRIBE(DeckCreationInstaller, ())
};

// Sets the names, levels and decks of both sides from the current match, and opens the fight's scene.
class InitializeClash : public engine::Component {
public:
    void Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                   Clashes::IClashNavigationHandler& navigation, const Clashes::Matchmaking::IMatchHandler& matches,
                   const DeckCreationService& decks, const PlayerAliasViewModel& alias, const KingdomData& kingdom);
    void StartClash();

private:
    void OnStart() override { StartClash(); }
    bool createPlayers();

    Clashes::PlayerData* _attacker = nullptr;
    Clashes::PlayerData* _defender = nullptr;
    Clashes::IClashNavigationHandler* _navigation = nullptr;
    const Clashes::Matchmaking::IMatchHandler* _matches = nullptr;
    const DeckCreationService* _decks = nullptr;
    const PlayerAliasViewModel* _alias = nullptr;
    const KingdomData* _kingdom = nullptr;
    DESCRIBE(InitializeClash, ())
};

// Loads a scene that creates decks in addition to the others, without a loading screen. The name may start with a path.
class DeckCreationSceneLoader : public engine::Component {
public:
    void Construct(engine::Scenes& scenes) { _scenes = &scenes; }

private:
    void OnStart() override;

    std::string _scene = "SFL/Scenes/DeckCreationNew";
    engine::Scenes* _scenes = nullptr;
    DESCRIBE(DeckCreationSceneLoader, (_scene))
};

}
