#include "scenery.hpp"

#include "camera.hpp"
#include "engine/core/world.hpp"
#include "planting.hpp"
#include "terrain.hpp"
#include "views.hpp"

namespace engine {

// For so many seconds after its last change, a thing counts as moving, so that a pause in its animation costs nothing.
static constexpr float SettlingSeconds = 0.1f;

float Scenery::Seconds() const { return _world.Clock().Now; }
Camera* Scenery::MainCamera() const { return _cameras.empty() ? nullptr : _cameras.back(); }

float Scenery::HeightAt(glm::vec2 place) {
    shapeLand();
    float height = std::max(_stage.Ground.Height(place), _stage.Ground.WaterLevel);
    for (const Deck* deck : _decks) height = std::max(height, deck->HeightAt(place).value_or(height));
    return height;
}

void Scenery::shapeLand() {
    if (!std::exchange(_hasLandChanged, false)) return;
    _stage.Ground = _terrains.empty() ? Land() : _terrains.back()->Shape();
    if (!_terrains.empty()) Planting::PlantAll(_terrains.back()->Owner(), _stage.Ground);
    _havePlantingsChanged = true;
    for (ModelView* view : _views) view->touch();
}

const Stage* Scenery::Current() {
    const Camera* camera = MainCamera();
    if (!camera) return nullptr;
    shapeLand();
    _stage.Seconds = Seconds();
    if (std::exchange(_havePlantingsChanged, false)) showPlantings();
    showChanges();
    if (std::exchange(_haveChimneysChanged, false)) lightChimneys();

    static_cast<Viewpoint&>(_stage) = camera->View();
    _stage.Effects.clear();
    _stage.Rings.clear();
    _stage.Ribbons.clear();
    for (const Passing* each : _passing) each->AddTo(_stage);
    return &_stage;
}

Prop& Scenery::propOf(const ModelView& view) { return _stage.Props[_stage.Props.size() - _views.size() + view._slot]; }

void Scenery::enter(ModelView& view) {
    view._slot = _views.size();
    _views.push_back(&view);
    _stage.Props.emplace_back();
    _restless.push_back(&view);
}

void Scenery::leave(ModelView& view) {
    Prop& prop = propOf(view);
    if (prop.Shape && !prop.Shape->Chimneys.empty()) _haveChimneysChanged = true;
    std::swap(prop, _stage.Props.back());
    _views.back()->_slot = view._slot;
    _views[view._slot] = _views.back();
    _views.pop_back();
    _stage.Props.pop_back();
    std::erase(_restless, &view);
}

void Scenery::showPlantings() {
    std::vector<Prop> props;
    for (const Planting* planting : _plantings)
        props.insert(props.end(), planting->Props().begin(), planting->Props().end());
    props.insert(props.end(), _stage.Props.end() - _views.size(), _stage.Props.end());
    _stage.Props = std::move(props);
}

void Scenery::showChanges() {
    std::erase_if(_restless, [&](ModelView* view) {
        Prop& shown = propOf(*view);
        Prop prop = view->AsProp();
        const bool isSameThing = shown.Shape == prop.Shape && shown.Look == prop.Look;
        const bool isAnimated = isSameThing && (shown.Place != prop.Place || shown.Tint != prop.Tint);
        if (isAnimated) view->_settlesAt = _stage.Seconds + SettlingSeconds;
        view->_isRestless = _stage.Seconds < view->_settlesAt;
        prop.Moves |= view->_isRestless;
        _haveChimneysChanged |= !isSameThing || (isAnimated && !prop.Shape->Chimneys.empty());
        shown = std::move(prop);
        return !view->_isRestless;
    });
}

void Scenery::lightChimneys() {
    _stage.Chimneys.clear();
    for (const ModelView* view : _views) {
        const Prop& prop = propOf(*view);
        for (const Model::Chimney& chimney : prop.Shape->Chimneys)
            if (prop.Look >= chimney.FirstLook && prop.Look <= chimney.LastLook)
                _stage.Chimneys.push_back(
                    {prop.Place * glm::vec4(chimney.At, 1), chimney.Size * glm::length(prop.Place[1])});
    }
}

void Passing::OnEnabled() { scenery()._passing.push_back(this); }
void Passing::OnDisabled() { std::erase(scenery()._passing, this); }

}
