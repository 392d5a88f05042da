#include "feedback.hpp"

#include <glm/geometric.hpp>

#include "buildings.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/application.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/label.hpp"
#include "foundation/currency_formatting.hpp"
#include "walkers.hpp"

static ProducerData& producerAbove(const engine::Node& node) {
    return engine::Ref(node.GetAbove<ProducerViewModel>())->Data();
}

static void show(engine::Label& label, double amount) { label.SetText("+" + AmountText(amount)); }

void Billboard::OnLateFrame(float) {
    const float distance = glm::distance(Owner().Position(), _camera->Owner().Position());
    const float remoteness = distance / _trueSizeAt;
    Owner().SetMotion({.Scale = glm::vec3(std::max(std::sqrt(remoteness), _minSize * remoteness))});
}

void TickOutputViewModel::Construct(const engine::Camera& camera, const engine::Screen& screen) {
    _camera = &camera;
    _screen = &screen;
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
    constexpr glm::vec2 size{200, 100};  // size of a text, in units of its canvas
    const glm::vec3 place = Owner().Position();
    const float unit = glm::length(glm::vec3(Owner().ToWorld()[0]));
    const glm::vec3 aside = glm::normalize(glm::vec3(_camera->Owner().ToWorld()[0])) * unit;
    const auto here = _camera->ToScreen(place), there = _camera->ToScreen(other.Owner().Position());
    const auto beside = _camera->ToScreen(place + aside);
    if (!here || !there || !beside) return false;
    const glm::vec2 distance = glm::abs(glm::vec2(*there - *here)) / glm::distance(*here, *beside);
    return distance.x < size.x && distance.y < size.y;
}

void TickOutputViewModel::OnStart() {
    ProducerData& producer = producerAbove(Owner());
    _producer = &producer;
    Keep(producer.OnTickFinished.Subscribe({this, &TickOutputViewModel::onTick}));
}

void TickOutputViewModel::onTick() {
    // The time between ticks varies by a frame or two. Without this leeway, the text would sometimes wait for a further
    // tick.
    const double now = Owner().GetWorld().Clock().Now, leeway = 2 * engine::World::FrameSeconds;
    if (now - _timeOfLastTickDisplay < _minIntervalBetweenTickDisplaysInSeconds - leeway || makesWay()) return;
    _timeOfLastTickDisplay = now;
    show(*_moneyText, _producer->TotalMoneyPerTick);
    show(*_gloryText, _producer->TotalGloryPerTick);
    if (isClearOfHeader()) _animator->Trigger("Play");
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
