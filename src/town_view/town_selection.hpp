#pragma once
#include "engine/core/node.hpp"
#include "toolkit/selection.hpp"

class BackActionService;
class TownData;

// In a town, a tap selects a building. A tap on the selected building or on anything else clears the selection, and so
// does the back key.
class TownObjectSelectionHandler : public engine::Hooks {
public:
    TownObjectSelectionHandler(InputHandler& input, ObjectSelectionService& selections, TownData& town,
                               MessagingService& messages, BackActionService& backActions);

private:
    void onTap(engine::Node* tapped);
    void announce();
    void onBackKey();
    void holdBackKey();

    ObjectSelectionService& _selections;
    TownData& _town;
    MessagingService& _messages;
    BackActionService& _backActions;
    engine::Subscription _taps, _changes, _back;
};

// Clears the selection of a certain town, even if another one is open, and even if a tutorial blocks that.
class TownDeselector : public engine::Component {
public:
    void Construct(KingdomData& kingdom) { _kingdom = &kingdom; }

protected:
    ObjectSelectionData* selection() const;  // null if there is no such town

private:
    KingdomData* _kingdom = nullptr;
    std::string _townID = "GrasSettingTown1";
    DESCRIBE(TownDeselector, (_townID))
};

class DeselectBuildingInTownOnStart : public TownDeselector {
    void OnStart() override;
    DESCRIBE(DeselectBuildingInTownOnStart, (), TownDeselector)
};

// Clears only the current selection. The saved id stays, so the building is selected again at the next visit.
class DeselectProducerOnDestroy : public TownDeselector {
    void OnDestroyed() override;
    DESCRIBE(DeselectProducerOnDestroy, (), TownDeselector)
};
