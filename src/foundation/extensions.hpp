#pragma once
// The publisher's small helpers that neither the standard library nor the engine provides.
#include <bit>
#include <map>

#include "engine/core/colour.hpp"
#include "engine/core/described.hpp"
#include "engine/core/node.hpp"
#include "engine/core/random.hpp"

namespace engine {
class Scenery;
}

int RoundToNextNumberStep(float value, int numberStep);  // 12.4 in steps of 5 gives 15
// A change of 0 gives grey, and 1 the same colour. The result is always opaque.
engine::Colour ChangeSaturation(engine::Colour colour, float change);
void CallAfterOneFrame(engine::Component& host, engine::Callback<> action);  // calls it at the end of this frame
void CallAfterOneFrame(engine::Component& host, engine::Wait first, engine::Callback<> action);

engine::RandomGenerator& RandomGen();  // shared by the whole program; a rule has a generator of its own

void Shuffle(auto& list, engine::RandomGenerator& random = RandomGen()) {
    for (int count = int(std::size(list)); count > 1; --count) std::swap(list[random.Below(count)], list[count - 1]);
}
decltype(auto) GetRandom(auto& list, engine::RandomGenerator& random = RandomGen()) {
    if (std::empty(list)) throw std::out_of_range("the list is empty");
    return random.Pick(list);
}

std::string GetBytes(std::string_view utf8);    // the text in UTF-16, the low byte of each unit first
std::string GetString(std::string_view bytes);  // reverses GetBytes; throws for an odd number of bytes
std::string Mask(std::string_view utf8);        // hides the text from a glance, but does not protect it

inline int CountBits(int value) { return std::popcount(unsigned(value)); }

bool ContainsChild(const engine::Node& node, const engine::Node& child);  // only direct children count
void SnapToTerrain(engine::Scenery& scenery, engine::Node& node);         // puts the node just above the ground
// Sets the layer in which the pointer finds the node and everything beneath it.
void SetLayerRecursively(engine::Node* node, int newLayer);

// Adds a component of the same type to a node, with the same values of all members that design data can set.
template <std::derived_from<engine::Component> T> T& CopyComponent(const T& source, engine::Node& destination) {
    using namespace boost::describe;
    T& copy = dynamic_cast<T&>(destination.Add(typeid(source)));
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>(
        [&](auto member) { copy.*member.pointer = source.*member.pointer; });
    return copy;
}

// The headers of a request. Adding the same one twice is an error.
struct WWWHeaders {
    static std::string CreateAuthorization(const std::string& user, const std::string& password);
    WWWHeaders& AddAuthorizationHeader(const std::string& user, const std::string& password);
    WWWHeaders& AddCookieHeader(const std::string& cookie) { return AddHeaderField("Cookie", cookie); }
    WWWHeaders& AddHeaderField(const std::string& name, const std::string& value);

    std::map<std::string, std::string> Table;
};
