#pragma once
// All cards on an endless wheel.
#include "drag_and_drop.hpp"
#include "scrolling.hpp"

namespace SFL::MilitaryView {

class CarouselItemDivider;
class UnitSummary;

// One card of the wheel. Its node is named after its unit.
class CardCarouselItem : public engine::Component {
public:
    void Init(const std::string& id, glm::vec2 axis);
    void Place(float position, float distance);  // from the middle, in units and in places

private:
    engine::Ref<DragCard> _dragCard;
    engine::Ref<UnitSummary> _summary;
    engine::Ref<engine::CanvasGroup> _highlight, _shade;
    engine::Curve _scale{1}, _flattening{1}, _darkness{0}, _opacity{1};  // by the distance
    glm::vec2 _axis{0, 1};
    DESCRIBE(CardCarouselItem, (_dragCard, _summary, _highlight, _shade, _scale, _flattening, _darkness, _opacity))
};

// Repeats the collection until the wheel is full. Its cards fold closer together as they leave the middle.
class CardCarousel : public ScrolledCards {
public:
    enum class Direction { Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Horizontal, Vertical)

    void Construct(const MilitaryService& military) { _military = &military; }

    float Offset() const override { return _offset; }
    void SetOffset(float offset) override;
    float RestingOffset() const override { return std::round(_offset / _pitch) * _pitch; }
    glm::vec2 Axis() const override { return _direction == Direction::Vertical ? glm::vec2(0, 1) : glm::vec2(1, 0); }

    engine::Event<> OnTurned;  // another card is in the middle

private:
    void OnStart() override;
    void placeDividers();

    engine::Ref<engine::Node> _content;
    engine::Template<CardCarouselItem> _itemPrefab;
    engine::Template<CarouselItemDivider> _dividerPrefab;  // marks where the collection begins anew
    float _dividerSpacing = 10;
    Direction _direction = Direction::Vertical;
    engine::Curve _collapseCurve;  // how far from the middle a card is drawn, by its distance in places
    float _pitch = 262;
    int _minNrOfItems = 15;  // the end of each repetition counts as one

    const MilitaryService* _military = nullptr;
    std::vector<engine::Ref<CardCarouselItem>> _items;        // bottom first
    std::vector<engine::Ref<CarouselItemDivider>> _dividers;  // each hangs on the first card of a repetition
    float _offset = 0;
    DESCRIBE(CardCarousel,
             (_content, _itemPrefab, _dividerPrefab, _dividerSpacing, _direction, _collapseCurve, _pitch, _minNrOfItems,
              OnTurned),
             ScrolledCards)
};

}
