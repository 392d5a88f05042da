#pragma once
#include "foundation/config/kinds.hpp"
#include "screen_positions.hpp"

// Keeps a part of the interface above something that moves. Runs after all positions of the frame are known.
class Overlay : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions) { _positions = &positions; }

protected:
    virtual std::optional<glm::vec2> screenPosition() const = 0;  // if empty, the part stays where it is
    std::optional<glm::vec2> positionOf(const std::string& key) const;

private:
    void OnLateFrame(float) override;

    const ScreenPositionsRepository* _positions = nullptr;
    engine::Ref<engine::Node> _transformToPosition;
    glm::vec2 _offset{0};  // pixels
    DESCRIBE(Overlay, (_transformToPosition, _offset))
};

// Follows a named screen position. If several positions have the same name, `_addition` selects one: "2" for the third
// "ChestSlot".
class OverlayUIToScreenPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override {
        return positionOf(KeyOf(_screenPositionKey) + _addition);
    }

    ScreenPositionKey _screenPositionKey{};
    std::string _addition;
    DESCRIBE(OverlayUIToScreenPosition, (_screenPositionKey, _addition), Overlay)
};

class OverlayUIToInventoryItemPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override;

    InventoryItemType _type{};
    DESCRIBE(OverlayUIToInventoryItemPosition, (_type), Overlay)
};

// The following overlays stay above an object in the world. While its position is unknown, they stay in the lower left
// corner of the screen.

class OverlayUIToProducerPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override;

    ProducerType _producer{};
    DESCRIBE(OverlayUIToProducerPosition, (_producer), Overlay)
};

class OverlayUIToTownHallPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override;
    DESCRIBE(OverlayUIToTownHallPosition, (), Overlay)
};

class OverlayUIToRegionTownPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override;

    std::string _townLocationID;
    DESCRIBE(OverlayUIToRegionTownPosition, (_townLocationID), Overlay)
};
