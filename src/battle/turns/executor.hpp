#pragma once
#include "commands.hpp"

namespace SFL::Clashes {

// Decides where units stop that walk towards each other. Then it carries out all commands of a turn.
class ClashCommandExecutor {
public:
    // Expects one command for each unit, in the order of ClashState::AllUnits. Where a defender stops depends on where
    // the attackers of its lane stop, so theirs come first.
    void SetCommands(UnitCommands commands);
    void Tick(float seconds);
    void FinishCommands();
    // Stops the walking animation of units whose command has ended while no new turn has begun.
    void HaltFinishedUnits();
    bool IsBusy() const;

private:
    UnitCommands _commands;
};

}
