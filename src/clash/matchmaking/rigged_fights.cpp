/*
 * Builds a scripted match from two sources: the configuration gives the rules and cards, the
 * RiggedFightTemplates give the enemy's name, portrait, level and introduction. Both are looked up
 * by the RiggedFightType that the caller has put into the parameters. CreateRiggedMatchData
 * returns the match, while the rules of the fight travel separately, through the parameters and
 * the AI settings that it changes in place.
 */
#include "rigged_fights.hpp"

#include "engine/core/container.hpp"
#include "foundation/config/clash_sections.hpp"
#include "foundation/config/config_service.hpp"

namespace SFL {

using Clashes::Matchmaking::MatchData;
using Communication::GlobalFightParameters;

// If a type is listed twice, the first entry counts. The returned reference points into the asset
// and is valid only as long as its list is unchanged.
const RiggedEnemyTemplate& RiggedFightService::GetEnemyTemplateOfFightType(RiggedFightType type) const {
    const auto found = std::ranges::find(_templates.Template, type, &RiggedFightTemplate::Type);
    if (found == _templates.Template.end()) throw std::out_of_range("no enemy for the fight " + engine::NameOf(type));
    return found->EnemyTemplate;
}

MatchData RiggedFightService::CreateRiggedMatchData(GlobalFightParameters& parameters,
                                                    const MilitaryDeckData& defaultAttackerDeck,
                                                    Clashes::RiggedAISettings& riggedAISettings) const {
    // Both lookups stand before the first write, because either may throw and the caller's objects
    // must then be untouched.
    const ClashRiggedFightConfig& fight = _config.GetRiggedFightConfig(parameters.RiggedFightType);
    const RiggedEnemyTemplate& enemy = GetEnemyTemplateOfFightType(parameters.RiggedFightType);

    writeParameters(fight, parameters);
    // With two blocked lanes the flag is set; with three it keeps the value it had. The blocked
    // lanes are handed over in both cases.
    const bool leavesALane = fight.BlockedDefenderLanes.size() <= 2;
    if (leavesALane) riggedAISettings.IsAIRigged = true;
    riggedAISettings.BlockedLaneIds = fight.BlockedDefenderLanes;

    // The match id and the opponent's id keep their defaults, as the server knows nothing of this
    // match.
    MatchData match;
    match.AttackerDeck.MandatoryCards = fight.UsePlayerDeck ? defaultAttackerDeck.AllCards() : fight.AttackerUnits;
    // A unit without a configured level gets 0, and a negative level is raised to 0: -3 becomes 0,
    // while 4 stays 4.
    for (const std::string& id : fight.DefenderUnits)
        match.OpponentDefenderDeck.Deck.push_back({id, std::max(fight.UnitLevelDefender.ValueOr(id, 0), 0)});
    match.OpponentProfileData = {enemy.Level, _pictures.Resolve(enemy.Portrait),
                                 _texts.Localize(enemy.NameLocalizationKey.Name)};
    match.OpponentPictureKey = enemy.Portrait;
    match.OpponentIntroduction = enemy.IntroductionLocalizationKey;
    match.OpponentLeagueData.CurrentPlayerLeague = 0;
    match.OpponentLeagueData.CurrentPlayerScore = 0;
    return match;
}

void RiggedFightService::writeParameters(const ClashRiggedFightConfig& fight, GlobalFightParameters& parameters) const {
    parameters.CastleHealthModifier = fight.CastleHealthModifier;
    parameters.CastleDamageModifier = fight.CastleDamageModifier;
    parameters.PlayerDrawType = fight.AttackerDrawType;
    parameters.AiDrawType = fight.DefenderDrawType;
    parameters.CanDiscardChest = fight.CanDiscardChests;
    parameters.CanConcedeFight = fight.CanConcedeFight;
    parameters.DefenderStartMana = fight.DefenderStartMana;
    parameters.DefenderManaUnlocked = fight.DefenderManaUnlocked;
    parameters.DefenderMayOnlyDrawPredefinedCards = fight.DefenderMayOnlyDrawPredefinedCards;
    parameters.DefendersUnitsDieOnFatalCampBlow = fight.DefendersUnitsDieOnFatalCampBlow;
    parameters.UseAITurnSkip = fight.UseAITurnSkip;
    parameters.UseAIRandomizers = fight.UseAIRandomizers;
    // A negative value selects the general start mana. Zero is a real setting and lets the
    // attacker start with none.
    parameters.AttackerStartMana = fight.AttackerStartMana < 0 ? _config.ClashStartMana() : fight.AttackerStartMana;
}

// Supplies the templates along with the service that refers to them. The configuration, texts and
// pictures it also needs must be bound elsewhere.
void RiggedFightCreationInstaller::Install(engine::Container& context) {
    context.Instance(*_templates);
    context.Single<RiggedFightService>();
}

}
