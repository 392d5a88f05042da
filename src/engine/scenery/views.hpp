#pragma once
#include "engine/core/colour.hpp"
#include "scenery.hpp"

namespace engine {

// Shows a model at the place of its node, with smoke from its chimneys. Clips of the design data can change its "look",
// "tint" and "opacity", and play the model's own clip through "clipShare".
class ModelView : public Scenic {
public:
    const Model& Shape() const { return scenery().Models().Get(_model.Name); }
    void SetModel(const std::string& name);
    int Look() const { return _look; }
    void SetLook(int look);  // the stage of growth, from 1; a number above the model's last stage shows that one
    float Height() const;    // height of the present look, before the node scales it
    glm::vec3 Tint() const;
    void SetTint(glm::vec3 tint);
    float Opacity() const { return _opacity; }
    void SetOpacity(float opacity);

    const std::string& Clip() const { return _clip; }
    void Play(const std::string& clip);  // starts one of the model's own clips from its beginning
    float ClipShare() const;
    void SetClipShare(float share);  // the share of the clip that has been played

    Prop AsProp() const;

private:
    friend class Scenery;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override { touch(); }
    void touch();
    int lookIndex() const;
    const ModelClip* playing() const;

    ModelName _model;
    int _look = 1;
    ModelTint _tint;  // empty: the model's own
    float _opacity = 1;
    std::string _clip = "idle";
    bool _isOnGround = false;  // the height of its node counts from the land or bridge there
    bool _flies = false;       // its shadow falls on the land below it
    bool _isLively = false;    // is drawn anew in every frame, for a model that changes often

    std::optional<glm::vec3> _givenTint;
    float _clipStart = 0;

    // Its index among the views of the scenery.
    static constexpr std::size_t NotShown = -1;
    std::size_t _slot = NotShown;
    bool _isRestless = false;
    float _settlesAt = 0;
    DESCRIBE(ModelView, (_model, _look, _tint, _opacity, _clip, _isOnGround, _flies, _isLively, Play), Scenic)
};

// A puff, a blow or a shower of sparks: a model with the clip "play" or with bursts. It plays whenever it is switched
// on.
class ModelEffect : public Passing {
public:
    void Play();
    bool IsAlive() const;  // the effect is not over yet
    void AddTo(engine::Stage& stage) const override;

private:
    void OnEnabled() override;

    ModelName _model;
    bool _destroysNode = false;  // when the effect is over

    const Model* _effect = nullptr;
    float _start = 0;
    DESCRIBE(ModelEffect, (_model, _destroysNode, Play), Scenic)
};

// The glowing ring on the ground around something that is selected. The scale of its node is also that of the ring.
class SelectionRing : public Passing {
public:
    float Radius = 2.75f;

    void AddTo(engine::Stage& stage) const override;

private:
    DESCRIBE(SelectionRing, (Radius), Scenic)
};

// Sun, haze and the shadows of clouds.
class Daylight : public Passing {
public:
    glm::vec3 ToSun{-0.62f, 0.74f, 0.5f};
    glm::vec3 SunTint{1}, SkyTint{1};  // factors for the light of a late afternoon
    glm::vec3 WaterTint{1};            // a factor for the colour of deep water; clips can change it as "waterTint"
    float CloudShadow = 0;             // the share of the sunlight that the clouds take, 0 to 1
    Colour FogColour{0.55f, 0.82f, 0.92f, 1};
    float FogStart = 1.18f, FogLength = 1.41f;  // in multiples of the distance from the camera to what it looks at

    void AddTo(engine::Stage& stage) const override;

private:
    DESCRIBE(Daylight, (ToSun, SunTint, SkyTint, WaterTint, CloudShadow, FogColour, FogStart, FogLength), Scenic)
};

}
