/*
 * Turns the entries of the fight log into text through overrides of LogMessage. The entries that
 * concern a card end with their type name, which signatureOf adds; GameOverClashAction leaves it
 * out, and the base version tells only whether the player acted.
 */
#include "clash_actions.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Communication {

static std::string signatureOf(const ClashAction& action) {
    // ClashAction has virtual methods, so typeid finds the type of the actual object: a
    // UnitDiedClashAction passed by this reference is not named ClashAction.
    return " (SFL.Communication." + engine::ShortNameOf(typeid(action)) + ")";
}

std::string ClashAction::LogMessage() const { return IsPlayerAction ? "Playeraction: True" : "Playeraction: False"; }

std::string FastDrawClashAction::LogMessage() const {
    return "Fast Draw: " + IdOf(UnitDrawn) + " for " + std::to_string(ManaCost) + " mana." + signatureOf(*this);
}

std::string GameOverClashAction::LogMessage() const { return "GameOver: " + engine::NameOf(GameOverType); }

std::string UnitDiedClashAction::LogMessage() const {
    return "Unit Died: " + IdOf(DestroyedUnit) + " in Lane " + std::to_string(LaneNumber) + signatureOf(*this);
}

std::string UnitGraveyardClashAction::LogMessage() const {
    return "Unit Sacrificed: " + IdOf(UnitSacrificed) + " generating " + std::to_string(ManaGenerated) + " mana" +
           signatureOf(*this);
}

std::string UnitPlayedClashAction::LogMessage() const {
    const std::string outcome = Successful ? "Unit Played: " : "Unit Play failed: ";
    return outcome + IdOf(UnitPlayed) + " in Lane " + std::to_string(LaneNumber) + " mana" + signatureOf(*this);
}

}
