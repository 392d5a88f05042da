#include "drop_areas.hpp"

#include "engine/scenery/camera.hpp"

namespace SFL::Clashes {

void LaneDropPreviewControl::StartAdjusting(bool canPlayTheUnit) {
    _laneDropPreview->Set("Highlight", true);
    _laneDropPreview->Set("ValidDrop", canPlayTheUnit);
    const engine::Camera* camera = scenery().MainCamera();
    if (!camera) return;
    const engine::Ray ray = camera->RayThrough(_laneDropUIReerence->ToPixels()[2]);
    engine::Node& preview = _laneDropPreview->Owner();
    if (const auto distance = ray.DistanceToLevel()) preview.MoveTo({preview.Position().x, 0, ray.At(*distance).z});
}

void LaneDropAnimationControl::StartAdjusting(bool canPlayTheUnit) {
    _isHovering = true;
    _colour = canPlayTheUnit ? _spawnAvailableColor : _spawnPreventedColor;
}

void LaneDropAnimationControl::OnFrame(float seconds) {
    constexpr float fadeSeconds = 0.1f;
    const bool isShown = _parameters->HighlightedLane == _laneNumber;
    if (isShown && !_isHovering) _colour = _spawnAvailableColor;
    _opacity = std::clamp(_opacity + (isShown || _isHovering ? seconds : -seconds) / fadeSeconds, 0.f, 1.f);
}

void LaneDropAnimationControl::AddTo(engine::Stage& stage) const {
    constexpr float lift = 0.06f;
    constexpr float edge = 0.16f;
    if (_opacity == 0) return;
    const glm::vec3 origin = Owner().Position();
    const auto addRectangle = [&](glm::vec2 min, glm::vec2 max, float alpha) {
        const glm::vec2 corners[] = {min, {min.x, max.y}, max, min, max, {max.x, min.y}};
        for (const glm::vec2 corner : corners)
            stage.Ribbons.push_back(
                {origin + glm::vec3(corner.x, lift, corner.y), 0, {glm::vec3(_colour), alpha * _opacity}});
    };
    addRectangle(_min, _max, _colour.a);
    addRectangle({_min.x - edge, _min.y}, {_min.x, _max.y}, 1);
    addRectangle({_max.x, _min.y}, {_max.x + edge, _max.y}, 1);
    addRectangle(_min - edge, {_max.x + edge, _min.y}, 1);
    addRectangle({_min.x - edge, _max.y}, _max + edge, 1);
}

void LaneCardDrop::Construct(Battle& battle, IBlockableService& blockables) {
    _battle = &battle;
    _blockables = &blockables;
}

void LaneCardDrop::OnHovering(const CardSlotViewModel& slot) {
    _laneDropPreviewControl->StartAdjusting(CanDrop(slot));
    _light->StartAdjusting(CanDrop(slot));
    _battle->Attacker.ManaPool.HighlightManaCrystals((*slot.GetCard())->UnitCreationData.Manacost);
}

void LaneCardDrop::OnStopHover() {
    _laneDropPreviewControl->StopAdjusting();
    _light->StopAdjusting();
    _battle->Attacker.ManaPool.DehighllightManaCrystals();
}

bool LaneCardDrop::CanDrop(const CardSlotViewModel& slot) const {
    return !IsBlocked() && _battle->CanPlayCard(slot.Index);
}

void LaneCardDrop::OnDrop(const CardSlotViewModel& slot) {
    if (_battle->PlayCard(slot.Index, _laneNumber)) OnDropped();
}

void GraveyardCardDrop::Construct(Battle& battle, IBlockableService& blockables) {
    _battle = &battle;
    _blockables = &blockables;
}

void GraveyardCardDrop::OnStart() {
    if (_manaText) (*_manaText)->SetText("+" + std::to_string(_battle->Attacker.ManaPerDiscardedCard));
}

void GraveyardCardDrop::showHovering(bool isHovering) {
    engine::Animator* animator = Owner().Get<engine::Animator>();
    if (animator && animator->Has("IsCardHovering")) animator->Set("IsCardHovering", isHovering);
}

bool GraveyardCardDrop::CanDrop(const CardSlotViewModel&) const {
    return !_blockables->IsBlockableIDBlocked(GlobalBlockableID::CardToMana);
}

void GraveyardCardDrop::OnDrop(const CardSlotViewModel& slot) {
    engine::LogInfo("Card was dropped " + slot.GlobalBlockableID() + "  | Mana To add " +
                    std::to_string(_battle->Attacker.ManaPerDiscardedCard));
    if (_battle->DiscardCard(slot.Index)) OnDropped();
}

}
