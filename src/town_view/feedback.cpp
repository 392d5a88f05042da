#include "feedback.hpp"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>

#include "buildings.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/application.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "foundation/currency_formatting.hpp"
#include "walkers.hpp"

static ProducerData& producerAbove(const engine::Node& node) {
    return engine::Ref(node.GetAbove<ProducerViewModel>())->Data();
}

// Shows what was earned since the last text, and begins a new sum.
static void show(engine::Label& label, double& earned) { label.SetText("+" + AmountText(std::exchange(earned, 0))); }

void TickOutputViewModel::Construct(const engine::Camera& camera, const engine::Screen& screen,
                                    const engine::Interface& interface) {
    _camera = &camera;
    _screen = &screen;
    _interface = &interface;
}

bool TickOutputViewModel::isClearOfHeader() const {
    const auto pixel = _camera->ToScreen(Owner().Position());
    return pixel && pixel->y < _screen->Size.y * (1 - _topMargin);
}

// Texts that would cover each other take turns: the one that was shown longest ago comes first.
bool TickOutputViewModel::makesWay() const {
    constexpr double shownSeconds = 1.6;
    auto* town = Owner().GetAbove<WaypointHandler>();
    if (!town) return false;
    const double now = Owner().GetWorld().Clock().Now;
    for (const TickOutputViewModel* other : town->Owner().GetAll<TickOutputViewModel>()) {
        if (other == this || !other->_producer || other->_producer->OutputLevel < 1 || !covers(*other)) continue;
        const bool isShown = now - other->_timeOfLastTickDisplay < shownSeconds;
        if (isShown || other->_timeOfLastTickDisplay < _timeOfLastTickDisplay) return true;
    }
    return false;
}

bool TickOutputViewModel::covers(const TickOutputViewModel& other) const {
    const auto here = _camera->ToScreen(Owner().Position()), there = _camera->ToScreen(other.Owner().Position());
    if (!here || !there) return false;
    const glm::vec2 distance = glm::abs(glm::vec2(*there - *here)), size = sizeInPixels();
    return distance.x < size.x && distance.y < size.y;
}

// Returns the size of the text on the screen.
glm::vec2 TickOutputViewModel::sizeInPixels() const {
    constexpr glm::vec2 size{200, 100};  // in units of the canvas
    const glm::vec3 place = Owner().Position();
    const float unit = glm::length(glm::vec3(Owner().ToWorld()[0]));
    const glm::vec3 aside = glm::normalize(glm::vec3(_camera->Owner().ToWorld()[0])) * unit;
    const auto here = _camera->ToScreen(place), beside = _camera->ToScreen(place + aside);
    return here && beside ? size * glm::distance(*here, *beside) : glm::vec2(0);
}

// A text that a panel or a button would hide in part is not shown at all.
bool TickOutputViewModel::isBehindHud() const {
    const auto place = _camera->ToScreen(Owner().Position());
    if (!place) return false;
    const glm::vec2 size = sizeInPixels();
    return std::ranges::any_of(std::array{-0.5f, 0.0f, 0.5f}, [&](float side) {
        return std::ranges::any_of(_interface->Under(glm::vec2(*place) + size * glm::vec2(side, 0.4f)),
                                   [this](const engine::Hit& hit) {
                                       const auto* canvas = hit.Where->GetAbove<engine::Canvas>();
                                       return canvas && canvas->SortOrder == _hudSortOrder;
                                   });
    });
}

void TickOutputViewModel::OnStart() {
    ProducerData& producer = producerAbove(Owner());
    _producer = &producer;
    Keep(producer.OnTickFinished.Subscribe({this, &TickOutputViewModel::onTick}));
}

void TickOutputViewModel::onTick() {
    _skippedMoneyToDisplay += _producer->TotalMoneyPerTick;
    _skippedGloryToDisplay += _producer->TotalGloryPerTick;
    // The time between ticks varies by a frame or two. Without this leeway, the text would sometimes wait for a further
    // tick.
    const double now = Owner().GetWorld().Clock().Now, leeway = 2 * engine::World::FrameSeconds;
    if (now - _timeOfLastTickDisplay < _minIntervalBetweenTickDisplaysInSeconds - leeway || makesWay()) return;
    _timeOfLastTickDisplay = now;
    if (!isClearOfHeader() || isBehindHud()) return;
    show(*_moneyText, _skippedMoneyToDisplay);
    show(*_gloryText, _skippedGloryToDisplay);
    _animator->Trigger("Play");
}

void WorkerErrand::OnStart() {
    _producer = &producerAbove(Owner());
    Keep(_producer->OutputLevel.Subscribe({this, &WorkerErrand::send}));
}

void WorkerErrand::send() {
    const auto* streets = Owner().GetAbove<WaypointHandler>();
    const Waypoint* start = streets ? streets->GetClosestWaypoint(Owner().Position()) : nullptr;
    if (_underWay || !start || _producer->OutputLevel < 1) return;
    _underWay = &_worker.Create(Owner());
    _underWay->SetPosition(*start);
    _underWay->MoveAlongPath({Owner().Position()});
}

void TownSound::Construct(TownData& town) {
    using enum SoundOption;
    const std::map<SoundOption, const ObservableObject*> changes{
        {MoneyAdded, &town.MoneyAdded},
        {GloryAdded, &town.GloryAdded},
        {MoneySpent, &town.MoneySpent},
        {GlorySpent, &town.GlorySpent},
        {TownLevel, &town.Level},
        {TownHallUnlockedChange, &town.TownHallUnlocked},
        {MultiBuildUnlocked, &town.MultiBuildUnlocked},
        {DistributeWorkersUnlocked, &town.DistributeWorkersUnlocked()}};
    for (const SoundOption option : options) Keep(changes.at(option)->Subscribe({this, &TownSound::playRandomClips}));
}

void TownSound::playRandomClips() {
    if (IsOn()) InstancedSoundPlayer::OnEnabled();
}
