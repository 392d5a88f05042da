/*
 * Drives small decorations, many of them frame by frame. Some shift the texture of an image or
 * turn a node. MaterialAnimator runs a timer that its curve turns into a factor, and
 * MaterialPulsing writes this into the property that Construct has looked up. Others wait for a
 * call or a click and then set an animator or choose a sprite.
 */
#include "small_visuals.hpp"

#include <cmath>

#include "engine/core/assign.hpp"
#include "engine/core/random.hpp"
#include "engine/core/shape_random.hpp"
#include "engine/design/design.hpp"

// Has another seed at each call, so that nodes that are made together differ.
static engine::ShapeRandom freshRandom() {
    return engine::ShapeRandom(std::uint32_t(engine::RandomGenerator().NextBits()));
}

void SpriteSheetNG::OnStart() {
    _image = Owner().Get<engine::Image>();
    // OnFrame needs an image and at least one cell, as it takes remainders by the number of cells.
    if (!_image || _uvTieX < 1 || _uvTieY < 1) return SetEnabled(false);
    _image->TextureScale = 1.f / glm::vec2(_uvTieX, _uvTieY);
}

void SpriteSheetNG::OnFrame(float seconds) {
    const int cells = _uvTieX * _uvTieY;
    const int index = int(std::fmod(_seconds * _fps, cells));
    _seconds += seconds;
    // The index only tells when to advance. _nextCell counts on by one, so a slow frame delays the
    // sequence but skips no cell.
    if (!engine::Assign(_lastIndex, index)) return;
    // Cells run from the top row down, while the offset grows upwards. On a sheet of 4 by 2, cell
    // 5 is the second in the lower row, at (0.25, 0).
    _image->TextureOffset = glm::vec2(_nextCell % _uvTieX, _uvTieY - 1 - _nextCell / _uvTieX) * _image->TextureScale;
    _nextCell = (_nextCell + 1) % cells;
}

void TextureScrolling::OnFrame(float seconds) {
    // Keeps the offset from growing without limit: 1.1 becomes 0.1, and -0.1 becomes 0.9.
    _image->TextureOffset = glm::fract(_image->TextureOffset + glm::vec2(scrollX, scrollY) * scrollSpeed * seconds);
}

void Rotate::OnFrame(float seconds) {
    engine::Placement local = rotateTransform->Local();
    const glm::mat4 turn = engine::Placement{.Turn = local.Turn}.ToParent();
    const glm::mat4 step = engine::Placement{.Turn = speed * seconds}.ToParent();
    // With the step on the right, the node turns around its own axes. Adding the angles would
    // differ as soon as several axes are involved.
    local.Turn = engine::Placement::Of(turn * step).Turn;
    rotateTransform->Place(local);
}

void MaterialAnimator::OnCreated() {
    if (StartRandom) _currentTimer = Duration * freshRandom().Next();
}

void MaterialAnimator::OnFrame(float seconds) {
    show(getFactor());
    _currentTimer += seconds;
}

float MaterialAnimator::getFactor() {
    // Shows the end of the curve and avoids a division by zero below.
    if (Duration <= 0) return Curve(1);
    switch (TypeOfAnimation) {
        case AnimationType::Loop:
            _currentTimer = std::fmod(_currentTimer, Duration);
            return Curve(_currentTimer / Duration);
        case AnimationType::Ping:
            _currentTimer = std::fmod(_currentTimer, 2 * Duration);
            // Rises and falls within two durations: with a Duration of 2, the times 1, 2 and 3
            // give 0.5, 1 and 0.5.
            return Curve(1 - std::abs(_currentTimer / Duration - 1));
        case AnimationType::Once:
            return Curve(std::min(_currentTimer / Duration, 1.f));
    }
    throw std::out_of_range("unknown AnimationType");
}

void MaterialPulsing::Construct(const engine::Design& design) {
    const std::optional<engine::Properties::Handle> property = design.Animated.Find(Value, Owner());
    if (!property) throw std::logic_error(Owner().Name + " has no " + Value + " that could pulse");
    _property = *property;
}

void MaterialPulsing::show(float factor) {
    // A curve that overshoots is held between the two values.
    _property.Set(glm::mix(StartValue, EndValue, std::clamp(factor, 0.f, 1.f)));
}

void AnimatorBlink::Blink(bool blink) {
    _shouldBlink = blink;
    if (_blinkAnimator) _blinkAnimator->Set("Blink", blink);
}

void RandomImageSwitcher::ChooseImage() {
    if (_sprites.empty()) throw std::logic_error("There is no sprite to choose from.");
    _image->Sprite = freshRandom().Pick(_sprites);
}

void TurnRectTransform::OnStart() {
    Keep(_showFront->OnClick.Subscribe([this] { turnTo(false); }));
    Keep(_showBackside->OnClick.Subscribe([this] { turnTo(true); }));
}

void TurnRectTransform::turnTo(bool isBackside) {
    // A second click on the same button changes nothing and does not reach the animator.
    if (engine::Assign(_isBackside, isBackside)) _turnAnimator->Set("ShowBack", isBackside);
}
