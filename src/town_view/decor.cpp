#include "decor.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/scenery/views.hpp"

static void setSize(engine::Node& node, float size) {
    constexpr float Unseen = 0.01f;  // what has no size at all has no direction either
    node.SetMotion({.Scale = glm::vec3(std::max(size, Unseen))});
}

void TownClutterObject::Construct(TownData& town, engine::Tweens& tweens) {
    _townData = &town;
    _tweens = &tweens;
    _levels = town.Level.Subscribe({this, &TownClutterObject::onLevel});
    Owner().SetActive(isDue());
}

bool TownClutterObject::isDue() const { return _townData->Level >= RequiredTownLevel; }

void TownClutterObject::onLevel() {
    const bool appears = isDue() && !Owner().IsSwitchedOn();
    Owner().SetActive(isDue());
    if (!appears) return;
    int count = 0;
    for (engine::ModelView* model : Owner().GetAll<engine::ModelView>())
        growIn(model->Owner(), tweenDelay + _stagger * count++);
}

void TownClutterObject::growIn(engine::Node& model, float delay) {
    setSize(model, 0);
    engine::Tween growth(model, tweenDuration, [&model, effect = _effect] {
        effect.Create(*model.Parent()).MoveTo(model.Position());
        return [&model](float share) { setSize(model, share); };
    });
    _tweens->Start(growth.By(engine::Ease::BackOut).After(delay));
}

void TownDifferentiatorObject::Construct(const TownData& town) {
    Owner().SetActive(_showInAllTowns || std::ranges::count(_townIDWithinObjectIsDisplayed, town.LocationID));
}

void ShowIfTownHallBuilt::Construct(const TownData& town) {
    _unlocking = town.TownHallUnlocked.Watch([this, &town] {
        Owner().SetActive(town.TownHallUnlocked);
        if (_untilThen) (*_untilThen)->SetActive(!town.TownHallUnlocked);
    });
}

void DisplayOnTownBuild::Construct(const KingdomData& kingdom) {
    const TownData* town = kingdom.GetTownDataOfLocation(_townLocationID);
    if (!town) throw std::logic_error("there is no town " + _townLocationID);
    _building = town->TownBuildData.Built.Watch([this, town] { Owner().SetActive(town->IsBuilt()); });
}
