#pragma once
// The actions among which the AI chooses.
#include "brain.hpp"

namespace SFL::Clashes {

class IAICommand {
public:
    virtual ~IAICommand() = default;
    virtual void Execute() = 0;
};

// Does nothing. The AI makes no further decision in this turn.
class IdleAICommand : public IAICommand {
public:
    void Execute() override {}
};

class PlayCardAICommand : public IAICommand {
public:
    PlayCardAICommand(PlayerViewModel& player, Card card, Lane& lane, Communication::ClashActionLog& log)
        : _player(player), _card(std::move(card)), _lane(lane), _log(log) {}
    void Execute() override;

private:
    PlayerViewModel& _player;
    Card _card;
    Lane& _lane;
    Communication::ClashActionLog& _log;
};

// Puts a card back into the deck for mana.
class DiscardCardAICommand : public IAICommand {
public:
    DiscardCardAICommand(PlayerViewModel& player, Card card) : _player(player), _card(std::move(card)) {}
    void Execute() override { _player.Discard(_card); }

private:
    PlayerViewModel& _player;
    Card _card;
};

// Buys a card for mana. Each purchase raises the price of the next.
class DrawCardCommand : public IAICommand {
public:
    explicit DrawCardCommand(AIKnowledge& knowledge) : _knowledge(knowledge) {}
    void Execute() override;

private:
    AIKnowledge& _knowledge;
};

}
