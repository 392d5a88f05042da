#include "quality.hpp"

#include <algorithm>
#include <span>
#include <utility>

namespace engine {

namespace {

struct Step {
    Quality::Level Detail;
    float Scale;
    float Budget;  // milliseconds that a picture may take
};

using enum Quality::Level;
// Aims at 60 pictures a second with a GPU and 30 without, with time left for the interface. Without a GPU, fewer pixels
// save little.
constexpr Step WithGpu[] = {{Normal, 1, 12}, {Normal, 0.75f, 14}, {Light, 0.75f, 14}, {Light, 0.6f, 1e9f}};
constexpr Step WithoutGpu[] = {{Normal, 1, 29}, {Light, 1, 1e9f}};

}

QualityChooser::QualityChooser(std::optional<Quality::Level> wish) : _quality{wish.value_or(Normal)}, _isWished(wish) {}

QualityChooser QualityChooser::ForShots(std::optional<Quality::Level> wish) {
    QualityChooser chooser(wish.value_or(Normal));
    chooser._quality.IsForShots = chooser._knowsDevice = true;
    return chooser;
}

bool QualityChooser::WantsTime() {
    constexpr int Seldom = 8;
    return !_knowsDevice || (!_isWished && ++_pictures % Seldom == 0);
}

void QualityChooser::Note(Time time) {
    _times.push_back(time);
    if (_times.size() < PicturesToJudge) return;
    std::ranges::sort(_times, {}, &Time::OnClock);
    judge(_times[_times.size() / 2]);
    _times.clear();
}

void QualityChooser::judge(Time usual) {
    // Without a GPU, several processors draw, or one works longer than it would take to hand a picture to a GPU. That,
    // too, may keep two of them busy, but not for long.
    if (!_knowsDevice) _quality.IsWithoutGpu = usual.OnProcessors > std::clamp(1.3f * usual.OnClock, 8.f, 20.f);
    const bool isStarting = !std::exchange(_knowsDevice, true);
    if (_isWished) return;
    // At a start the device is busy with much else, so only the drawing's own work counts. A part of it cannot be
    // shared among the processors.
    constexpr float Shared = 0.75f;
    const float ownWork = usual.OnProcessors / (_quality.IsWithoutGpu ? std::max(usual.Processors * Shared, 1.f) : 1);
    const float taken = isStarting ? std::min(usual.OnClock, ownWork) : usual.OnClock;
    const auto steps = _quality.IsWithoutGpu ? std::span<const Step>(WithoutGpu) : WithGpu;
    const auto step = std::ranges::find_if(
        steps, [&](const Step& step) { return step.Detail == _quality.Detail && step.Scale == _quality.Scale; });
    if (taken <= step->Budget) return;
    _quality.Detail = step[1].Detail;
    _quality.Scale = step[1].Scale;
}

}
