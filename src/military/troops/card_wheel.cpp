#include "card_wheel.hpp"

#include "military/services/military_service.hpp"
#include "unit_facts.hpp"

namespace SFL::MilitaryView {

void CardCarouselItem::Init(const std::string& id) {
    Owner().Name = id;
    _dragCard->Init(id);
    _summary->Init(id);
}

void CardCarouselItem::Place(float y, float distance) {
    engine::Rect::In(Owner()).SetAnchoredPosition({0, y});
    engine::Placement place = Owner().Local();
    place.Scale = _scale(distance) * glm::vec3(1, _flattening(distance), 1);
    Owner().Place(place);
    engine::CanvasGroup::In(Owner()).Alpha = _opacity(distance);
    _shade->Alpha = _darkness(distance);
    _highlight->Alpha = std::clamp(1 - 1.5f * distance, 0.f, 1.f);
    Owner().SetActive(_opacity(distance) > 0);
}

void CardCarousel::OnStart() {
    const std::vector<MilitaryCardData*> cards = _military->Cards();
    for (long counted = 0; counted < _minNrOfItems; counted += std::ssize(cards) + 1)
        for (const MilitaryCardData* card : cards) {
            _items.push_back(&_itemPrefab.Create(*_content));
            _items.back()->Init(card->CardID);
        }
    SetOffset(0);
}

void CardCarousel::SetOffset(float offset) {
    const float restedAt = RestingOffset();
    _offset = offset;
    for (std::size_t index = 0; index < _items.size(); ++index) {
        const float places = std::remainder(float(index) + offset / _pitch, float(_items.size()));
        const float distance = std::abs(places);
        _items[index]->Place(std::copysign(_collapseCurve(distance), places), distance);
    }
    if (RestingOffset() != restedAt) OnTurned.Notify(typeid(*this));
}

}
