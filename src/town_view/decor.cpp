#include "decor.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/motion/animator.hpp"
#include "engine/scenery/views.hpp"

static void setSize(engine::Node& node, float size) {
    constexpr float Unseen = 0.01f;  // a node of size 0 would have no direction
    node.SetMotion({.Scale = glm::vec3(std::max(size, Unseen))});
}

void TownClutterObject::Construct(TownData& town, engine::Tweens& tweens) {
    _townData = &town;
    _tweens = &tweens;
    Keep(town.Level.Subscribe({this, &TownClutterObject::onLevel}));
    _isActive = isDue();
    Owner().SetActive(_isActive);
}

void TownClutterObject::OnStart() { notifyAnimator(); }

void TownClutterObject::notifyAnimator() {
    if (_animator) (*_animator)->Set("Display", _isActive);
}

bool TownClutterObject::isDue() const { return _townData->Level >= RequiredTownLevel; }

void TownClutterObject::onLevel() {
    if (_townData->Level == 0) ToggleInstant(isDue());
    else if (isDue() != _isActive) Toggle(isDue());
}

void TownClutterObject::ToggleInstant(bool isActive) {
    stopTweens();
    _isActive = isActive;
    Owner().SetActive(isActive);
    notifyAnimator();
}

void TownClutterObject::Toggle(bool isActive) {
    stopTweens();
    _isActive = isActive;
    Owner().SetActive(true);
    notifyAnimator();
    if (!_animator) resizeModels(isActive);
}

void TownClutterObject::resizeModels(bool grows) {
    for (engine::ModelView* view : Owner().GetAll<engine::ModelView>()) {
        engine::Node& model = view->Owner();
        setSize(model, grows ? 0 : 1);
        engine::Tween resizing(model, tweenDuration, [&model, grows, effect = _effect] {
            effect.Create(*model.Parent()).MoveTo(model.Position());
            return [&model, grows](float share) { setSize(model, grows ? share : 1 - share); };
        });
        resizing.By(grows ? engine::Ease::BackOut : engine::Ease::BackIn);
        _resizing.push_back(resizing.After(tweenDelay + _stagger * _resizing.size()));
    }
    if (!grows && _resizing.empty()) ToggleInstant(false);
    else if (!grows) _resizing.back().Then([this] { ToggleInstant(false); });
    for (engine::Tween& resizing : _resizing) _tweens->Start(resizing);
}

void TownClutterObject::stopTweens() {
    if (_resizing.empty()) return;
    for (engine::Tween& resizing : std::exchange(_resizing, {})) resizing.Kill();
    for (engine::ModelView* view : Owner().GetAll<engine::ModelView>()) setSize(view->Owner(), 1);
}

void TownDifferentiatorObject::Construct(const TownData& town) {
    Owner().SetActive(_showInAllTowns || std::ranges::count(_townIDWithinObjectIsDisplayed, town.LocationID));
}

void ShowIfTownHallBuilt::Construct(const TownData& town) {
    Keep(town.TownHallUnlocked.Watch([this, &town] {
        Owner().SetActive(town.TownHallUnlocked);
        if (_untilThen) (*_untilThen)->SetActive(!town.TownHallUnlocked);
    }));
}

void DisplayOnTownBuild::Construct(const KingdomData& kingdom) {
    const TownData* town = kingdom.GetTownDataOfLocation(_townLocationID);
    if (!town) throw std::logic_error("there is no town " + _townLocationID);
    Keep(town->TownBuildData.Built.Watch([this, town] { Owner().SetActive(town->IsBuilt()); }));
}
