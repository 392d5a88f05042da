#pragma once
#include "economy/managers.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "town_view/buildings.hpp"

// Plays an animation on the whole screen. It continues after the popup that has started it is closed.
class HelperEffect : public engine::Component {
public:
    void Construct(OneTimeUIAnimations& effects) { _layer = &effects.Owner(); }
    void PlayEffect() { _animation.Create(*_layer); }

private:
    engine::Template<OneTimeUIAnimation> _animation;
    engine::Ref<engine::Node> _layer;
    DESCRIBE(HelperEffect, (_animation, PlayEffect))
};

// Moves the camera to the producer that the master builder has raised, and then plays the effects of all raised
// buildings.
class RaisedBuildingsCheer : public engine::Component {
public:
    void Construct(const MaximizeEfficiencyService::SimulationResult& plan, BuildingViewModelHandler& buildings) {
        _plan = &plan;
        _buildings = &buildings;
    }

    void Cheer() {
        const auto& orders = _plan->BestOption.GetAllSimDatas();
        for (const ProducerSimulationData& order : orders) {
            ProducerViewModel* building = _buildings->GetViewModelForLocationID(order.Data->ProducerType);
            if (!building) continue;
            if (&order == &orders.back()) building->MoveCameraToViewModel(_flightSeconds);
            building->CheerAfter(_flightSeconds, std::min(order.UpgradeCount, _maxCheers));
        }
    }

private:
    float _flightSeconds = 0.6f;
    int _maxCheers = 3;
    const MaximizeEfficiencyService::SimulationResult* _plan = nullptr;
    BuildingViewModelHandler* _buildings = nullptr;
    DESCRIBE(RaisedBuildingsCheer, (_flightSeconds, _maxCheers, Cheer))
};
