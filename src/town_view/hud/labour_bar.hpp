#pragma once
#include "economy/production.hpp"
#include "engine/ui/image.hpp"

// A bar that shows the progress of the current tick of production.
class LabourBarViewModel : public engine::Component {
public:
    void Construct(const TownData& town, const TickData& tick) {
        _town = &town;
        _tick = &tick;
    }

private:
    void OnFrame(float) override {
        _bar->Fill = _town->WorkerManagerData.BonusActive ? _tick->ProgressWithManagerBonus : _tick->Progress;
    }

    engine::Ref<engine::Image> _bar;
    const TownData* _town = nullptr;
    const TickData* _tick = nullptr;
    DESCRIBE(LabourBarViewModel, (_bar))
};
