#pragma once
#include "dragging.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/ui/label.hpp"

namespace SFL::Clashes {

// The marker on a lane while a card is above it. It shows whether the player can pay for the card. Its position in the
// world is where a certain point of the interface appears.
class LaneDropPreviewControl : public engine::Scenic {
public:
    void StartAdjusting(bool canPlayTheUnit);
    void StopAdjusting() { _laneDropPreview->Set("Highlight", false); }

private:
    engine::Ref<engine::Rect> _laneDropUIReerence;
    engine::Ref<engine::Animator> _laneDropPreview;
    DESCRIBE(LaneDropPreviewControl, (_laneDropUIReerence, _laneDropPreview), engine::Scenic)
};

// Highlights a lane while a card is above it. The colour shows whether the player can pay for the card. A lesson can
// also highlight a lane.
class LaneDropAnimationControl : public engine::Passing {
public:
    void Construct(const Communication::GlobalFightParameters& parameters) { _parameters = &parameters; }
    void StartAdjusting(bool canPlayTheUnit);
    void StopAdjusting() { _isHovering = false; }
    void AddTo(engine::Stage& stage) const override;

private:
    void OnFrame(float seconds) override;

    int _laneNumber = 0;
    glm::vec2 _min{-1}, _max{1};  // two opposite corners (x and z), relative to its node
    engine::Colour _spawnAvailableColor{1}, _spawnPreventedColor{1};
    engine::Colour _colour{1};
    float _opacity = 0;
    bool _isHovering = false;
    const Communication::GlobalFightParameters* _parameters = nullptr;
    DESCRIBE(LaneDropAnimationControl, (_laneNumber, _min, _max, _spawnAvailableColor, _spawnPreventedColor),
             engine::Scenic)
};

// Plays the card that is dropped on a lane, if the player can pay for it.
class LaneCardDrop : public CardDropArea {
public:
    void Construct(Battle& battle, IBlockableService& blockables);

    int LaneNumber() const { return _laneNumber; }
    bool IsBlocked() const { return _blockables->IsBlockableIDBlocked(_globalBlockableID); }

    void OnHovering(const CardSlotViewModel& slot) override;
    void OnStopHover() override;
    bool CanDrop(const CardSlotViewModel& slot) const override;
    void OnDrop(const CardSlotViewModel& slot) override;

    engine::Event<> OnDropped;

private:
    int _laneNumber = 0;
    BlockableID _globalBlockableID;
    engine::Ref<LaneDropPreviewControl> _laneDropPreviewControl;
    engine::Ref<LaneDropAnimationControl> _light;
    Battle* _battle = nullptr;
    IBlockableService* _blockables = nullptr;
    DESCRIBE(LaneCardDrop, (_laneNumber, _globalBlockableID, _laneDropPreviewControl, _light, OnDropped))
};

// A drop area in the interface. It is used while the pointer that drags the card is over it. The mouse or another
// finger may rest there.
class UICardDropArea : public CardDropArea, public engine::HoverHandler {
public:
    void Construct(CardDragService& drags) { _drags = &drags; }

private:
    void OnPointerEnter(const engine::Pointer& pointer) override {
        if (_drags->IsDraggedBy(pointer)) _drags->StartForceCardDropArea(*this);
    }
    void OnPointerExit(const engine::Pointer& pointer) override {
        if (_drags->IsDraggedBy(pointer)) _drags->StopForceCardDropArea(*this);
    }

    CardDragService* _drags = nullptr;
    DESCRIBE(UICardDropArea, ())
};

// Puts a card back into the deck, and adds mana.
class GraveyardCardDrop : public UICardDropArea {
public:
    void Construct(Battle& battle, IBlockableService& blockables);

    void OnHovering(const CardSlotViewModel&) override { showHovering(true); }
    void OnStopHover() override { showHovering(false); }
    bool CanDrop(const CardSlotViewModel& slot) const override;
    void OnDrop(const CardSlotViewModel& slot) override;

    engine::Event<> OnDropped;

private:
    void OnStart() override;
    void showHovering(bool isHovering);

    std::optional<engine::Ref<engine::Label>> _manaText;
    Battle* _battle = nullptr;
    IBlockableService* _blockables = nullptr;
    DESCRIBE(GraveyardCardDrop, (_manaText, OnDropped), UICardDropArea)
};

}
