#include "card_wheel.hpp"

#include <glm/geometric.hpp>

#include "military/services/military_service.hpp"
#include "troop_list.hpp"
#include "unit_facts.hpp"

namespace SFL::MilitaryView {

void CardCarouselItem::Init(const std::string& id, glm::vec2 axis) {
    Owner().Name = id;
    _axis = axis;
    _dragCard->Init(id);
    _dragCard->ScrollAxis = axis;
    _summary->Init(id);
}

void CardCarouselItem::Place(float position, float distance) {
    engine::Rect::In(Owner()).SetAnchoredPosition(position * _axis);
    engine::Placement place = Owner().Local();
    place.Scale = _scale(distance) * glm::vec3(1.f + (_flattening(distance) - 1) * _axis, 1);
    Owner().Place(place);
    engine::CanvasGroup::In(Owner()).Alpha = _opacity(distance);
    _shade->Alpha = _darkness(distance);
    _highlight->Alpha = std::clamp(1 - 1.5f * distance, 0.f, 1.f);
    Owner().SetActive(_opacity(distance) > 0);
}

void CardCarousel::OnStart() {
    const std::vector<MilitaryCardData*> cards = _military->Cards();
    for (long counted = 0; counted < _minNrOfItems; counted += std::ssize(cards) + 1) {
        for (const MilitaryCardData* card : cards) {
            _items.push_back(&_itemPrefab.Create(*_content));
            _items.back()->Init(card->CardID, Axis());
            if (card == cards.front()) _dividers.push_back(&_dividerPrefab.Create(_items.back()->Owner()));
        }
    }
    SetOffset(0);
}

void CardCarousel::placeDividers() {
    const float length = std::max(glm::dot(engine::Rect::In(Owner()).Size(), Axis()), 1.f);
    for (const engine::Ref<CarouselItemDivider>& divider : _dividers) {
        const engine::Rect& card = engine::Rect::In(*divider->Owner().Parent());
        const float share = 0.5f + glm::dot(card.AnchoredPosition(), Axis()) / length;
        divider->Place(-(card.Size() / 2.f + _dividerSpacing) * Axis(), share);
    }
}

void CardCarousel::SetOffset(float offset) {
    const float restedAt = RestingOffset();
    _offset = offset;
    for (std::size_t index = 0; index < _items.size(); ++index) {
        const float places = std::remainder(float(index) + offset / _pitch, float(_items.size()));
        const float distance = std::abs(places);
        _items[index]->Place(std::copysign(_collapseCurve(distance), places), distance);
    }
    placeDividers();
    if (RestingOffset() != restedAt) OnTurned();
}

}
