#pragma once
// The log of what happens in fights.
#include "battle/units/unit_data.hpp"

namespace SFL::Communication {

// An entry of the log.
struct ClashAction {
    explicit ClashAction(bool isPlayerAction) : IsPlayerAction(isPlayerAction) {}
    virtual ~ClashAction() = default;
    virtual std::string LogMessage() const;

    bool IsPlayerAction;
};

struct FastDrawClashAction : ClashAction {
    FastDrawClashAction(Clashes::Card drawn, int manaCost)
        : ClashAction(true), UnitDrawn(std::move(drawn)), ManaCost(manaCost) {}
    std::string LogMessage() const override;

    Clashes::Card UnitDrawn;
    int ManaCost;
};

struct GameOverClashAction : ClashAction {
    enum class Type { Win, Loss, Concede };
    BOOST_DESCRIBE_NESTED_ENUM(Type, Win, Loss, Concede)

    explicit GameOverClashAction(Type type) : ClashAction(true), GameOverType(type) {}
    std::string LogMessage() const override;

    Type GameOverType;
};

// A unit of either side died. It is logged as an action of the player, whoever owned the unit.
struct UnitDiedClashAction : ClashAction {
    UnitDiedClashAction(Clashes::Card destroyed, int laneNumber)
        : ClashAction(true), DestroyedUnit(std::move(destroyed)), LaneNumber(laneNumber) {}
    std::string LogMessage() const override;

    Clashes::Card DestroyedUnit;  // the unit's card, because the log exists longer than the unit
    int LaneNumber;
};

struct UnitGraveyardClashAction : ClashAction {
    UnitGraveyardClashAction(Clashes::Card sacrificed, int manaGenerated)
        : ClashAction(true), UnitSacrificed(std::move(sacrificed)), ManaGenerated(manaGenerated) {}
    std::string LogMessage() const override;

    Clashes::Card UnitSacrificed;
    int ManaGenerated;
};

struct UnitPlayedClashAction : ClashAction {
    UnitPlayedClashAction(bool isPlayerAction, Clashes::Card played, int laneNumber, bool successful)
        : ClashAction(isPlayerAction), UnitPlayed(std::move(played)), LaneNumber(laneNumber), Successful(successful) {}
    std::string LogMessage() const override;

    Clashes::Card UnitPlayed;
    int LaneNumber;
    bool Successful;
};

// The actions of all fights since the game was started, oldest first.
class ClashActionLog {
public:
    template <std::derived_from<ClashAction> Action> void Add(Action action) {
        _entries.push_back(std::make_unique<Action>(std::move(action)));
        OnAdded(*_entries.back());
    }

    // The newest entry, if it is of that kind.
    template <class Action = ClashAction> const Action* Last() const {
        return _entries.empty() ? nullptr : dynamic_cast<const Action*>(_entries.back().get());
    }
    const std::vector<std::unique_ptr<const ClashAction>>& Entries() const { return _entries; }

    engine::Event<ClashAction> OnAdded;

private:
    std::vector<std::unique_ptr<const ClashAction>> _entries;
};

}
