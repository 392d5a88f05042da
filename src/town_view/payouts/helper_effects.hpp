#pragma once
#include "economy/managers.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "town_view/buildings.hpp"

// Plays an animation over the whole screen, which outlasts the popup that asks for it.
class HelperEffect : public engine::Component {
public:
    void Construct(OneTimeUIAnimations& effects) { _layer = &effects.Owner(); }
    void PlayEffect() { _animation.Create(*_layer); }

private:
    engine::Template<OneTimeUIAnimation> _animation;
    engine::Ref<engine::Node> _layer;
    DESCRIBE(HelperEffect, (_animation, PlayEffect))
};

// Takes the camera to what the master builder has raised, and lets those buildings cheer when it is there.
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
