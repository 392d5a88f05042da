#include "screen_positions.hpp"

#include "engine/core/application.hpp"
#include "engine/ui/interface.hpp"

std::string KeyOf(ScreenPositionKey key) { return engine::NameOf(key); }

std::string RegionTownKey(const std::string& townLocationID) {
    return KeyOf(ScreenPositionKey::RegionTown) + "_" + townLocationID;
}

void ScreenPositionsRepository::AddPosition(const std::string& key, glm::vec2 screenPosition,
                                            const glm::vec3& worldPosition) {
    _positions[key] = {screenPosition, worldPosition};
}

void ScreenPositionsRepository::AddPosition(const std::string& key, const engine::Node& node) {
    if (const engine::Rect* rect = engine::Rect::Of(node)) return AddPosition(key, rect->ToPixels()[2]);
    const auto seen = _interface.World ? _interface.World->ToScreen(node.Position()) : std::nullopt;
    AddPosition(key, seen.value_or(glm::vec3(0)), node.Position());
}

Positions ScreenPositionsRepository::GetPosition(const std::string& key) const {
    if (!HasKey(key)) throw std::out_of_range("There is no position for key " + key);
    return _positions.at(key);
}

void ScreenPositionSetter::OnDestroyed() {
    if (_isTransient) _positions->RemovePosition(Key());
}

void ScreenCenterPositionSetter::Construct(ScreenPositionsRepository& positions, engine::Screen& screen) {
    _positions = &positions;
    _screen = &screen;
}

void ScreenCenterPositionSetter::OnStart() {
    write();
    Keep(_screen->OnResized.Subscribe({this, &ScreenCenterPositionSetter::write}));
}

void ScreenCenterPositionSetter::write() {
    const glm::vec2 middle = _screen->Size / 2;
    _positions->AddPosition(KeyOf(ScreenPositionKey::Center), middle, {middle, 0});
}
