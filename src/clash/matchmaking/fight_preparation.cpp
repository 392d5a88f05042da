#include "fight_preparation.hpp"

#include "foundation/config/config_service.hpp"
#include "military/services/military_service.hpp"
#include "rigged_fights.hpp"

namespace SFL::Clashes::Matchmaking {

bool FightPreparation::hasKnownCard(const MilitaryDeckData& deck) const {
    if (std::ranges::any_of(deck.MandatoryCards, [this](const std::string& id) { return _military.IsKnown(id); }))
        return true;
    engine::LogError("The attack deck has no card that can be played.");
    return false;
}

std::optional<MatchData> FightPreparation::PrepareRiggedFight(RiggedFightType kind) {
    _parameters.RiggedFightType = kind;
    _parameters.IsCastleHealthOverriden = false;
    const MatchData match = _riggedFights.CreateRiggedMatchData(_parameters, _military.GetOffenseDeck(), _riggedAI);
    return hasKnownCard(match.AttackerDeck) ? std::optional(match) : std::nullopt;
}

bool FightPreparation::PrepareDefaultFight() {
    if (!hasKnownCard(_military.GetOffenseDeck())) return false;
    _parameters.RiggedFightType = RiggedFightType::Unset;
    _parameters.AiDrawType = DrawType::NORMAL;
    _parameters.PlayerDrawType = DrawType::NORMAL;
    _parameters.IsCastleHealthOverriden = false;
    _parameters.CanDiscardChest = true;
    _parameters.CanConcedeFight = true;
    _parameters.CastleDamageModifier = 1;
    _parameters.CastleHealthModifier = 1;
    _parameters.DefenderManaUnlocked = _config.ClashStartManacrystal();
    _parameters.DefenderStartMana = _config.ClashStartMana();
    _parameters.DefenderMayOnlyDrawPredefinedCards = false;
    _parameters.UseAITurnSkip = true;
    _parameters.UseAIRandomizers = true;
    _parameters.DefendersUnitsDieOnFatalCampBlow = false;
    _parameters.AttackerStartMana = _config.ClashStartMana();
    _riggedAI.BlockedLaneIds = std::vector<int>();
    _riggedAI.IsAIRigged = false;
    return true;
}

}
