#include "views.hpp"

#include <algorithm>

#include "effects.hpp"
#include "engine/core/shape_random.hpp"

namespace engine {

void ModelView::OnCreated() {
    // Seconds; each model starts its clip at a random point, so that two mills never turn in step.
    constexpr float LongestIdling = 10;
    _clipStart = scenery().Seconds() - (_clip == "idle" ? RandomAt(Owner().Position()).Next() * LongestIdling : 0);
    Owner().WatchMoves();
}

void ModelView::OnEnabled() {
    SetModel(_model.Name);  // throws if there is no model, so that nothing is shown
    _isRestless = true;
    _settlesAt = 0;
    scenery().enter(*this);
}

void ModelView::OnDisabled() {
    if (_slot != NotShown) scenery().leave(*this);
    _slot = NotShown;
}

void ModelView::touch() {
    if (_slot != NotShown && !std::exchange(_isRestless, true)) scenery()._restless.push_back(this);
}

void ModelView::SetModel(const std::string& name) {
    _model.Name = scenery().Models().Get(name).Name;
    touch();
}

void ModelView::SetLook(int look) {
    _look = look;
    touch();
}

glm::vec3 ModelView::Tint() const {
    if (_givenTint) return *_givenTint;
    return _tint.Name.empty() ? Shape().Tint : scenery().Models().ColourOf(_tint.Name);
}

void ModelView::SetTint(glm::vec3 tint) {
    _givenTint = tint;
    touch();
}

void ModelView::SetOpacity(float opacity) {
    _opacity = opacity;
    touch();
}

void ModelView::Play(const std::string& clip) {
    _clip = clip;
    _clipStart = scenery().Seconds();
    touch();
}

int ModelView::lookIndex() const { return std::clamp(_look, 1, int(Shape().Looks.size())) - 1; }
float ModelView::Height() const { return Shape().Looks[lookIndex()].Height; }
const ModelClip* ModelView::playing() const { return Shape().Looks[lookIndex()].Clip(_clip); }

float ModelView::ClipShare() const { return playing() ? (scenery().Seconds() - _clipStart) / playing()->Seconds : 0; }

void ModelView::SetClipShare(float share) {
    if (playing()) _clipStart = scenery().Seconds() - share * playing()->Seconds;
    touch();
}

Prop ModelView::AsProp() const {
    Prop prop{&Shape(), lookIndex(), Owner().ToWorld(), Tint(), playing() ? _clip : "", _clipStart, _opacity};
    prop.IsLively = _isLively;
    if (!_isOnGround && !_flies) return prop;
    glm::vec4& place = prop.Place[3];
    const float ground = scenery().HeightAt({place.x, place.z});
    if (_isOnGround) place.y += ground;
    if (_flies) prop.Hover = place.y - ground;
    return prop;
}

void ModelEffect::OnEnabled() {
    Play();
    Passing::OnEnabled();
}

void ModelEffect::Play() {
    _effect = &scenery().Models().Get(_model.Name);
    _start = scenery().Seconds();
    if (_destroysNode) Owner().DestroyAfter(SecondsOf(*_effect));
}

bool ModelEffect::IsAlive() const { return _effect && scenery().Seconds() - _start <= SecondsOf(*_effect); }

void ModelEffect::AddTo(engine::Stage& stage) const {
    if (IsAlive()) AddEffect(stage, scenery().Models(), *_effect, Owner().ToWorld(), _start);
}

void SelectionRing::AddTo(engine::Stage& stage) const {
    const glm::mat4 place = Owner().ToWorld();
    stage.Rings.emplace_back(glm::vec3(place[3]), Radius * glm::length(place[0]));
}

void Daylight::AddTo(engine::Stage& stage) const {
    stage.ToSun = glm::normalize(ToSun);
    stage.WaterTint = WaterTint;
    stage.CloudShadow = CloudShadow;
    stage.SunTint = SunTint;
    stage.SkyTint = SkyTint;
    stage.FogColour = FogColour;
    stage.FogStart = FogStart;
    stage.FogLength = FogLength;
}

}
