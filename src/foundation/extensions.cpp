/*
 * Collects independent helpers for numbers, colours, delayed calls, text encodings, scene nodes
 * and HTTP headers. The text helpers belong together: GetBytes turns UTF-8 into UTF-16 bytes,
 * GetString reverses that, and Mask builds on GetBytes. The header methods return their object, so
 * that calls can be chained.
 */
#include "extensions.hpp"

#include <chrono>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/records/encoding.hpp"
#include "engine/records/utf8.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/ui/canvas.hpp"

// Rounds to a whole number first and then goes up to a multiple of the step: 12.4 with step 5
// becomes 12, leaves a rest of 2 and gives 12 + 5 - 2 = 15. A multiple stays as it is. The step
// must not be 0, as it is a divisor.
int RoundToNextNumberStep(float value, int numberStep) {
    const int rounded = int(std::nearbyint(value)), rest = rounded % numberStep;
    return rest == 0 ? rounded : rounded + numberStep - rest;
}

// Moves each channel away from or towards a grey of similar brightness: 0 gives that grey, 1
// leaves the channels as they are, and more strengthens the colour. The given alpha is dropped and
// becomes 1.
engine::Colour ChangeSaturation(engine::Colour colour, float change) {
    const glm::vec3 light(colour);
    const float grey = std::sqrt(glm::dot(light * light, {0.299f, 0.587f, 0.114f}));
    return {grey + (light - grey) * change, 1};
}

// The parameters are taken by value because the coroutine goes on after its caller has returned,
// when references could dangle.
static engine::Routine callAtEndOfFrame(std::optional<engine::Wait> first, engine::Callback<> action) {
    if (first) co_await *first;
    co_await engine::EndOfFrame();
    action();
}

void CallAfterOneFrame(engine::Component& host, engine::Callback<> action) { host.Start(callAtEndOfFrame({}, action)); }

void CallAfterOneFrame(engine::Component& host, engine::Wait first, engine::Callback<> action) {
    host.Start(callAtEndOfFrame(first, action));
}

// All callers share one generator, created at the first call, and each draw advances it for the
// others.
engine::RandomGenerator& RandomGen() {
    static engine::RandomGenerator generator;
    return generator;
}

// UTF-16 stores a character beyond 16 bits as two units, each of which holds ten of its bits.
static constexpr char32_t firstHalf = 0xD800, secondHalf = 0xDC00, halfBits = 0x3FF, firstWide = 0x10000;

// Writes the low byte of each unit first. U+1F600 exceeds 16 bits: 0xF600 >> 10 is 0x3D, which
// gives the unit 0xD83D, and its low ten bits, 0x200, give 0xDE00. The bytes are 3D D8 00 DE.
std::string GetBytes(std::string_view utf8) {
    std::string bytes;
    const auto append = [&](char32_t unit) { bytes += {char(unit), char(unit >> 8)}; };
    while (!utf8.empty()) {
        const char32_t character = engine::TakeCharacter(utf8);
        if (character >= firstWide) append(firstHalf + ((character - firstWide) >> 10));
        append(character >= firstWide ? secondHalf + (character & halfBits) : character);
    }
    return bytes;
}

std::string GetString(std::string_view bytes) {
    if (bytes.size() % 2 != 0) throw std::invalid_argument("UTF-16 has an even number of bytes");
    // Returns 0 past the end, so a first half in the last unit finds no partner and is not taken
    // for a pair.
    const auto unitAt = [&](std::size_t at) -> char32_t {
        return at < bytes.size() ? std::uint8_t(bytes[at]) | std::uint8_t(bytes[at + 1]) << 8 : 0;
    };
    std::string text;
    for (std::size_t at = 0; at < bytes.size(); at += 2) {
        char32_t character = unitAt(at);
        if ((character & ~halfBits) == firstHalf && (unitAt(at + 2) & ~halfBits) == secondHalf) {
            // Steps on to the second half, which the next line reads; the loop's own step then
            // passes it.
            at += 2;
            character = firstWide + ((character & halfBits) << 10) + (unitAt(at) & halfBits);
        }
        engine::Append(text, character);
    }
    return text;
}

// Combines each UTF-16 byte with the table by XOR, starting the table again after 28 bytes. The
// result is raw bytes, not text. The same XOR followed by GetString restores the text, but a
// second call of Mask does not, as it would convert its input from UTF-8 again.
std::string Mask(std::string_view utf8) {
    static constexpr std::uint8_t ByteMask[28] = {0x3A, 0xC5, 0x71, 0x0E, 0x9B, 0x62, 0xD8, 0x14, 0xAF, 0x47,
                                                  0xE3, 0x2C, 0x85, 0x59, 0xF0, 0x1D, 0xB6, 0x68, 0x93, 0x07,
                                                  0xCA, 0x35, 0x7E, 0xE9, 0x50, 0xA1, 0x2B, 0xD4};
    std::string bytes = GetBytes(utf8);
    for (std::size_t at = 0; at < bytes.size(); ++at) bytes[at] ^= char(ByteMask[at % std::size(ByteMask)]);
    return bytes;
}

// True for direct children only, not for deeper descendants.
bool ContainsChild(const engine::Node& node, const engine::Node& child) { return child.Parent() == &node; }

// Keeps x and z and ignores the old height, so repeated calls do not lift the node further.
void SnapToTerrain(engine::Scenery& scenery, engine::Node& node) {
    constexpr float clearance = 0.025f;
    const glm::vec3 place = node.Position();
    node.MoveTo({place.x, scenery.HeightAt({place.x, place.z}) + clearance, place.z});
}

// Accepts null and then does nothing. Only colliders and canvases get the layer, and how deep the
// change goes depends on what GetAll finds.
void SetLayerRecursively(engine::Node* node, int newLayer) {
    if (!node) return;
    for (engine::Collider* collider : node->GetAll<engine::Collider>()) collider->Layer = newLayer;
    for (engine::Canvas* canvas : node->GetAll<engine::Canvas>()) canvas->Layer = newLayer;
}

// HTTP Basic authentication splits at the first colon, so the user's name must not contain one.
std::string WWWHeaders::CreateAuthorization(const std::string& user, const std::string& password) {
    return "Basic " + engine::ToBase64(user + ':' + password);
}

WWWHeaders& WWWHeaders::AddAuthorizationHeader(const std::string& user, const std::string& password) {
    return AddHeaderField("Authorization", CreateAuthorization(user, password));
}

WWWHeaders& WWWHeaders::AddHeaderField(const std::string& name, const std::string& value) {
    // emplace does not replace an entry, so the first value stays and a repeated name throws. This
    // also holds for a second AddAuthorizationHeader.
    if (!Table.emplace(name, value).second) throw std::invalid_argument("the header " + name + " is there already");
    return *this;
}
