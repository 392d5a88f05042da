#pragma once
#include "commands.hpp"

namespace SFL::Clashes {

// Settles where units that walk towards each other stop, and then plays all commands of a turn out.
class ClashCommandExecutor {
public:
    // One command for each unit, in the order of ClashState::AllUnits: a defender must see the settled targets of the
    // attackers of its lane.
    void SetCommands(UnitCommands commands);
    void Tick(float seconds);
    void FinishCommands();
    void HaltFinishedUnits();  // for their looks, when no new turn has followed
    bool IsBusy() const;

private:
    UnitCommands _commands;
};

}
