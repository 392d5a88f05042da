/*
 * Carries out the AI's moves of playing and drawing a card.
 */
#include "ai_commands.hpp"

#include "battle/bridge/clash_actions.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

void PlayCardAICommand::Execute() {
    // A card that could not be played stays in the hand and is not logged.
    if (!PlayCardsService::PlayACard(_player.ManaPool, _card, _lane, _player.Allegiance)) return;
    _log.Add(Communication::UnitPlayedClashAction(false, _card, _lane.Id, true));
    _player.CardHand.Play(_card);
}

void DrawCardCommand::Execute() {
    PlayerViewModel& player = _knowledge.MyPlayerModel;
    const DrawCardService service(_knowledge.Config);
    // The count goes into the draw and rises only if it succeeds.
    if (service.DrawCard(player.ManaPool, player.CardHand, _knowledge.CardsDrawnAmount)) ++_knowledge.CardsDrawnAmount;
}

}
