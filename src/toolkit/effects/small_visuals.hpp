#pragma once
// Components that animate a node or change its look without any further code.
#include "engine/design/property.hpp"
#include "engine/motion/animator.hpp"
#include "engine/motion/curve.hpp"
#include "engine/ui/button.hpp"

// Shows the cells of its image's picture one after another: left to right, the top row first. On a slow device it plays
// slower instead of skipping cells.
class SpriteSheetNG : public engine::Component {
    void OnStart() override;
    void OnFrame(float seconds) override;

    int _uvTieX = 1, _uvTieY = 1;  // columns and rows
    int _fps = 10;
    engine::Ref<engine::Image> _image;
    double _seconds = 0;
    int _lastIndex = -1;
    int _nextCell = 0;
    DESCRIBE(SpriteSheetNG, (_uvTieX, _uvTieY, _fps))
};

// Moves the texture within its image endlessly.
class TextureScrolling : public engine::Component {
    void OnFrame(float seconds) override;

    float scrollSpeed = 0.5f;  // picture sizes per second
    bool scrollX = true, scrollY = true;
    engine::Ref<engine::Image> _image;
    DESCRIBE(TextureScrolling, (scrollSpeed, scrollX, scrollY, _image))
};

// Rotates a node about its own axes.
class Rotate : public engine::Component {
    void OnFrame(float seconds) override;

    engine::Ref<engine::Node> rotateTransform;
    glm::vec3 speed{0};  // degrees per second
    DESCRIBE(Rotate, (rotateTransform, speed))
};

// Changes the look of its node along a curve: in a loop, back and forth, or once.
class MaterialAnimator : public engine::Component {
public:
    enum class AnimationType { Loop, Ping, Once };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationType, Loop, Ping, Once)

private:
    virtual void show(float factor) = 0;
    void OnCreated() override;
    void OnFrame(float seconds) override;
    float getFactor();

    engine::Curve Curve{{0, 0}, {1, 1}};
    float Duration = 1;
    bool StartRandom = false;
    AnimationType TypeOfAnimation = AnimationType::Loop;
    float _currentTimer = 0;
    DESCRIBE(MaterialAnimator, (Curve, Duration, StartRandom, TypeOfAnimation))
};

// Changes a colour of its node back and forth between two values.
class MaterialPulsing : public MaterialAnimator {
public:
    void Construct(const engine::Design& design);

private:
    void show(float factor) override;

    std::string Value = "colour";  // the name of any colour property that can be animated
    engine::Colour StartValue{1}, EndValue{1};
    engine::Properties::Handle _property;
    DESCRIBE(MaterialPulsing, (Value, StartValue, EndValue), MaterialAnimator)
};

// Moves the texture within its image.
class MaterialTextureOffset : public MaterialAnimator {
    void show(float factor) override { _image->TextureOffset = Speed * factor; }

    glm::vec2 Speed{0};
    engine::Ref<engine::Image> _image;
    DESCRIBE(MaterialTextureOffset, (Speed, _image), MaterialAnimator)
};

// Sets the parameter "Blink" of an animator.
class AnimatorBlink : public engine::Component {
public:
    void Blink(bool blink);

private:
    void OnEnabled() override { Blink(_shouldBlink); }

    engine::Ref<engine::Animator> _blinkAnimator;
    bool _shouldBlink = false;
    DESCRIBE(AnimatorBlink, (_blinkAnimator, _shouldBlink, Blink))
};

// Sets a parameter of an animator when an event is raised.
class AnimatorBoolTrigger : public engine::Component {
public:
    void Activate(bool activate) { _animator->Set(_triggerName, activate); }

private:
    engine::Ref<engine::Animator> _animator;
    std::string _triggerName;
    DESCRIBE(AnimatorBoolTrigger, (_animator, _triggerName, Activate))
};

// Resets a trigger of the animator when its state ends, so that the trigger has no effect later.
class ResetTriggerOnStateExitBehaviour : public engine::StateBehaviour {
    void OnLeft(engine::Animator& animator) override { animator.Set(_triggerName, false); }

    std::string _triggerName;
    DESCRIBE(ResetTriggerOnStateExitBehaviour, (_triggerName), engine::StateBehaviour)
};

// Shows one of several sprites, chosen at random.
class RandomImageSwitcher : public engine::Component {
public:
    void ChooseImage();

private:
    std::vector<engine::SpriteName> _sprites;
    engine::Ref<engine::Image> _image;
    DESCRIBE(RandomImageSwitcher, (_sprites, _image, ChooseImage))
};

// Chooses another sprite whenever its node is switched on.
class SwitchImageOnEnable : public engine::Component {
    void OnEnabled() override { _imageSwitcher->ChooseImage(); }

    engine::Ref<RandomImageSwitcher> _imageSwitcher;
    DESCRIBE(SwitchImageOnEnable, (_imageSwitcher))
};

// A card with a front and a back, and a button on each side to turn it. It sets the parameter "ShowBack" of an
// animator.
class TurnRectTransform : public engine::Component {
    void OnStart() override;
    void turnTo(bool isBackside);

    engine::Ref<engine::Animator> _turnAnimator;
    engine::Ref<engine::Button> _showFront, _showBackside;
    bool _isBackside = false;
    DESCRIBE(TurnRectTransform, (_turnAnimator, _showFront, _showBackside))
};

// Destroys its node some time after its start.
class DestroyAfterConstantSeconds : public engine::Component {
public:
    void Prime(float time) { Owner().DestroyAfter(time); }  // if it is called several times, the earliest time counts

private:
    void OnStart() override { Prime(_time); }

    float _time = 0;
    DESCRIBE(DestroyAfterConstantSeconds, (_time, Prime))
};
