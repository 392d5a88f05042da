/*
 * Decides when conditions about towns and producers are fulfilled. Where Activate uses
 * checkNowAndOn, an event only prompts checkCondition, which asks passes about the kingdom's
 * towns; producer conditions hand that question on to the town's producers. Other conditions take
 * their state straight from what the event carries.
 */
#include "town_conditions.hpp"

#include "town_view/buildings.hpp"

// Undefined stands for no restriction and admits a producer of any type.
static bool admits(ProducerType wanted, const ProducerData& producer) {
    return wanted == ProducerType::Undefined || wanted == producer.ProducerType;
}

// The town that sent the event plays no part. Without a name, an event about one town therefore
// can't clear a condition that another town still fulfils.
void TownCondition::checkCondition() {
    setFulfilled(std::ranges::any_of(_kingdom->GetTownDatas(), [&](const TownData* town) {
        return (_townID.Name.empty() || town->LocationID == _townID.Name) && passes(*town);
    }));
}

bool TownUnderConstructionCondition::passes(const TownData& town) const {
    return town.TownBuildData.BuildingStarted && !town.TownBuildData.ReadyToFinishBuild;
}

bool TownFinishedBuildingCondition::passes(const TownData& town) const {
    return town.TownBuildData.ReadyToFinishBuild && !town.IsBuilt();
}

void TownAffordableCondition::Activate() {
    // Each town has its own observable value instead of a shared event, so each one gets a
    // subscription.
    for (const TownData* town : _kingdom->GetTownDatas())
        keepWhileActive(
            town->TownBuildData.EnoughCurrencyToBuild.Subscribe({this, &TownAffordableCondition::checkCondition}));
    checkCondition();
}

void BuildingSelectedCondition::Activate() {
    // Without this check, a wrong name would leave the condition silently unfulfilled.
    if (!_kingdom->GetTownDataOfLocation(_townID.Name))
        throw std::out_of_range(Name + ": there is no town " + _townID.Name);
    checkNowAndOn(TownEvents::BuildingSelected);
}

bool BuildingSelectedCondition::passes(const TownData& town) const {
    return town.ObjectSelectionData.SelectedObjectSelectableID == engine::NameOf(_selectableID);
}

void ProducerSelectedCondition::Activate() {
    // The first check reads the selection stored in the town. Later changes come from the event,
    // where a null producer means unfulfilled.
    checkNowAndOn();
    keepWhileActive(_messages->Subscribe(
        ProducerEvents::ProducerSelectionChange, [this](ProducerViewModel* producer, TownData& town) {
            if (town.LocationID == _townID.Name)
                setFulfilled(producer && producer->GetSelectableID() == engine::NameOf(_selectableID));
        }));
}

bool ProducerCondition::passes(const TownData& town) const {
    return std::ranges::any_of(town.Producers, [&](const auto& entry) {
        // Without a template, it is only a record from an earlier version of the game.
        const ProducerData& producer = entry.second;
        return producer.Template && admits(_producerType, producer) && passes(producer);
    });
}

void ProducerOutputUpgradePossibleCondition::Activate() {
    // Without events, checkNowAndOn checks once and subscribes to nothing.
    if (_townID.Name.empty() || _producerType == ProducerType::Undefined) return checkNowAndOn();
    checkNowAndOn(ProducerEvents::ProducerOutputLevelUpgradePossibleChange,
                  ProducerEvents::ProducerLevelUpgradeRequirementsFulfilled);
}

bool ProducerOutputUpgradePossibleCondition::passes(const ProducerData& producer) const {
    return producer.EnoughMoneyForUpgrade && producer.ProducerLevelUpgradeRequirementsFulfilled;
}

// A tick is a moment and not a state, so there is nothing to check on activation.
void ProducerTickFinishedCondition::Activate() {
    keepWhileActive(_messages->Subscribe(ProducerEvents::ProducerTickFinished, [this](ProducerData& producer) {
        if (admits(_producerType, producer)) pulse();
    }));
}

void TownLoadingCondition::holdBetween(EventKey<TownData&> beginning, EventKey<TownData&> end) {
    for (const auto& [event, holds] : {std::pair(beginning, true), std::pair(end, false)})
        keepWhileActive(_messages->Subscribe(event, [this, holds = holds](TownData& town) {
            // Events about other towns must not change the state.
            if (town.LocationID == _targetTownID.Name) setFulfilled(holds);
        }));
}

void TownLoadedCondition::Activate() {
    // If the player is already in the town, its TownLoaded event has passed, so the state is read
    // first. There may be no current town.
    const TownData* town = *_loaded->CurrentTown;
    setFulfilled(town && town->LocationID == _targetTownID.Name);
    holdBetween(TownEvents::TownLoaded, TownEvents::TownUnloading);
}
