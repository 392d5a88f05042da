/*
 * Carries requests for flying icons to the canvas that shows them. Request resolves the keys into
 * pixels and a callback, queues the result and raises AnimationDataAdded. A view model then takes
 * the front entry if its type fits, and creates the effect. When an icon lands, OnIconLanded makes
 * the target with that key grow for a moment.
 */
#include "flying_icons.hpp"

#include "icon_animations.hpp"

engine::Subscription UIActionsRepository::AddAction(UIActionKey key, engine::Callback<> action) {
    _actions[key] = action;
    // If B has replaced A under the same key, the end of A's subscription finds B and leaves it in
    // place. The lambda holds a pointer to this repository, which must therefore outlive the
    // subscription.
    return engine::Subscription([this, key, action] {
        if (_actions.contains(key) && _actions.at(key) == action) _actions.erase(key);
    });
}

engine::Callback<> UIActionsRepository::GetAction(UIActionKey key) const {
    if (!HasAction(key)) throw std::out_of_range("There is no action for key " + engine::NameOf(key));
    return _actions.at(key);
}

bool UIParticleService::Request(const UIParticleRequest& request) {
    return engine::Guard(typeid(*this), [&] {
        // If create throws, nothing is queued and no event is raised.
        _line.push_back(create(request));
        AnimationDataAdded();
    });
}

UIParticleAnimationData UIParticleService::create(const UIParticleRequest& request) const {
    const UIParticleAnimationTemplate& look = *request.Template;
    UIParticleAnimationData data{request};
    if (data.StartPosition.empty()) data.StartPosition = KeyOf(look.StartPosition);
    if (data.EndPosition.empty()) data.EndPosition = KeyOf(look.EndPosition);
    // The named action replaces the request's own callback.
    if (data.Action) data.OnAnimationComplete = _actions.GetAction(*data.Action);
    data.ScreenSpaceStartPosition = _positions.GetPosition(data.StartPosition).ScreenPosition;
    data.ScreenSpaceEndPosition = _positions.GetPosition(data.EndPosition).ScreenPosition;
    return data;
}

std::optional<UIParticleAnimationData> UIParticleService::PopAnimationData(UIParticleType type) {
    if (_line.empty() || _line.front().Type != type) return {};
    UIParticleAnimationData first = std::move(_line.front());
    _line.pop_front();
    return first;
}

void UIParticlesAnimationViewModel::Construct(UIParticleService& service) {
    _service = &service;
    Keep(service.AnimationDataAdded.Subscribe({this, &UIParticlesAnimationViewModel::takeNext}));
}

void UIParticlesAnimationViewModel::takeNext() {
    auto data = _service->PopAnimationData(_type);
    // The entry has already left the queue, so one without an amount or a sprite is dropped and
    // cannot block the next. The negated comparison also rejects NaN.
    if (!data || !(data->Amount > 0) || data->Template->ParticleMaterial.Name.empty()) return;
    data->Amount = std::min<double>(data->Amount, MaximalParticleAmount);
    data->Template->EffectPrefab.Create(*_container).StartAnimation(*data);
}

void UIParticleSpawner::SpawnParticles(double amount, engine::Callback<> onAnimationDone) {
    _service->Request(
        {.Template = _particles, .Amount = amount, .Type = _particleType, .OnAnimationComplete = onAnimationDone});
}

void FlyingIconTarget::Construct(UIParticleService& service, engine::Tweens& tweens) {
    _tweens = &tweens;
    Keep(service.OnIconLanded.Subscribe({this, &FlyingIconTarget::onLanded}));
}

void FlyingIconTarget::onLanded(const std::string& key) {
    if (key != Key()) return;
    _bumping.Kill();
    _bumping = engine::Progress(*this, &FlyingIconTarget::bump, _seconds);
    _tweens->Start(_bumping);
}

// Begins enlarged and shrinks back: with a _bump of 1.15, a share of 0.5 gives a scale of 1.075.
void FlyingIconTarget::bump(float share) { Owner().SetMotion({.Scale = glm::vec3(std::lerp(_bump, 1.f, share))}); }
