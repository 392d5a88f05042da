#pragma once
// The publisher's small helpers, as far as the standard library and the engine do not have them.
#include <bit>
#include <map>

#include "engine/core/colour.hpp"
#include "engine/core/described.hpp"
#include "engine/core/node.hpp"
#include "engine/core/random.hpp"

namespace engine {
class Scenery;
}

int RoundToNextNumberStep(float value, int numberStep);                      // 12.4 in steps of 5 is 15, and 10.2 is 10
engine::Colour ChangeSaturation(engine::Colour colour, float change);        // 0 is grey, 1 as it was; always opaque
void CallAfterOneFrame(engine::Component& host, engine::Callback<> action);  // at the end of this frame
void CallAfterOneFrame(engine::Component& host, engine::Wait first, engine::Callback<> action);

engine::RandomGenerator& RandomGen();  // one for the whole program; a rule has its own

void Shuffle(auto& list, engine::RandomGenerator& random = RandomGen()) {
    for (int count = int(std::size(list)); count > 1; --count) std::swap(list[random.Below(count)], list[count - 1]);
}
decltype(auto) GetRandom(auto& list, engine::RandomGenerator& random = RandomGen()) {
    if (std::empty(list)) throw std::out_of_range("the list is empty");
    return random.Pick(list);
}

std::string GetBytes(std::string_view utf8);    // its UTF-16 units, the low byte first
std::string GetString(std::string_view bytes);  // the reverse; throws for an odd number of bytes
std::string Mask(std::string_view utf8);        // those bytes, hidden from a glance and from no more than that

inline int CountBits(int value) { return std::popcount(unsigned(value)); }

bool ContainsChild(const engine::Node& node, const engine::Node& child);  // directly beneath it
void SnapToTerrain(engine::Scenery& scenery, engine::Node& node);         // just above the ground at its place
void SetLayerRecursively(engine::Node* node, int newLayer);               // in which the pointer finds it

// Adds one of the same type to a node, with the values that design data can set.
template <std::derived_from<engine::Component> T> T& CopyComponent(const T& source, engine::Node& destination) {
    using namespace boost::describe;
    T& copy = dynamic_cast<T&>(destination.Add(typeid(source)));
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>(
        [&](auto member) { copy.*member.pointer = source.*member.pointer; });
    return copy;
}

// The headers of a request. None can be added twice.
struct WWWHeaders {
    static std::string CreateAuthorization(const std::string& user, const std::string& password);
    WWWHeaders& AddAuthorizationHeader(const std::string& user, const std::string& password);
    WWWHeaders& AddCookieHeader(const std::string& cookie) { return AddHeaderField("Cookie", cookie); }
    WWWHeaders& AddHeaderField(const std::string& name, const std::string& value);

    std::map<std::string, std::string> Table;
};
