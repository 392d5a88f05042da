#include "overlays.hpp"

#include "toolkit/selection.hpp"

static constexpr glm::vec2 Corner{0, 0};

std::optional<glm::vec2> Overlay::positionOf(const std::string& key) const {
    if (!_positions->HasKey(key)) return {};
    return _positions->GetPosition(key).ScreenPosition;
}

void Overlay::OnLateFrame(float) {
    if (const auto position = screenPosition()) _transformToPosition->MoveTo({*position + _offset, 0});
}

std::optional<glm::vec2> OverlayUIToInventoryItemPosition::screenPosition() const {
    return positionOf(engine::NameOf(_type));
}

std::optional<glm::vec2> OverlayUIToProducerPosition::screenPosition() const {
    return positionOf(engine::NameOf(_producer)).value_or(Corner);
}

std::optional<glm::vec2> OverlayUIToTownHallPosition::screenPosition() const {
    return positionOf(engine::NameOf(SelectableID::TownHall)).value_or(Corner);
}

std::optional<glm::vec2> OverlayUIToRegionTownPosition::screenPosition() const {
    return positionOf(RegionTownKey(_townLocationID)).value_or(Corner);
}
