#pragma once
// An endless wheel with all cards.
#include "drag_and_drop.hpp"
#include "scrolling.hpp"

namespace SFL::MilitaryView {

class CarouselItemDivider;
class UnitSummary;

// One card of the wheel. Its node has the name of its unit.
class CardCarouselItem : public engine::Component {
public:
    void Init(const std::string& id, glm::vec2 axis);
    // Position in units, distance in places; both from the middle of the wheel.
    void Place(float position, float distance);

private:
    engine::Ref<DragCard> _dragCard;
    engine::Ref<UnitSummary> _summary;
    engine::Ref<engine::CanvasGroup> _highlight, _shade;
    engine::Curve _scale{1}, _flattening{1}, _darkness{0}, _opacity{1};  // by the distance from the middle, in places
    glm::vec2 _axis{0, 1};
    DESCRIBE(CardCarouselItem, (_dragCard, _summary, _highlight, _shade, _scale, _flattening, _darkness, _opacity))
};

// Repeats the cards of the collection until the wheel has enough items. The further cards are from the middle, the
// closer together they are.
class CardCarousel : public ScrolledCards {
public:
    enum class Direction { Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Horizontal, Vertical)

    void Construct(const MilitaryService& military) { _military = &military; }

    float Offset() const override { return _offset; }
    void SetOffset(float offset) override;
    float RestingOffset() const override { return std::round(_offset / _pitch) * _pitch; }
    glm::vec2 Axis() const override { return _direction == Direction::Vertical ? glm::vec2(0, 1) : glm::vec2(1, 0); }

    engine::Event<> OnTurned;  // raised when another card has come to the middle

private:
    void OnStart() override;
    void placeDividers();

    engine::Ref<engine::Node> _content;
    engine::Template<CardCarouselItem> _itemPrefab;
    engine::Template<CarouselItemDivider> _dividerPrefab;  // marks where the collection starts again
    float _dividerSpacing = 10;
    Direction _direction = Direction::Vertical;
    engine::Curve _collapseCurve;  // a card's position in units, by its distance from the middle in places
    float _pitch = 262;
    int _minNrOfItems = 15;  // each divider counts as an item

    const MilitaryService* _military = nullptr;
    std::vector<engine::Ref<CardCarouselItem>> _items;        // from the bottom to the top
    std::vector<engine::Ref<CarouselItemDivider>> _dividers;  // each is a child of the first card of a repetition
    float _offset = 0;
    DESCRIBE(CardCarousel,
             (_content, _itemPrefab, _dividerPrefab, _dividerSpacing, _direction, _collapseCurve, _pitch, _minNrOfItems,
              OnTurned),
             ScrolledCards)
};

}
