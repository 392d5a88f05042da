#include "socket_packets.hpp"

#include <algorithm>

#include "engine/records/record_members.hpp"

namespace engine {

static constexpr std::string_view codes[] = {"0", "1", "2", "3", "40", "41", "42", "44"};  // in the order of the kinds

SocketPacket SocketPacket::Read(std::string_view text) try {
    const auto code = std::ranges::find_if(codes, [&](std::string_view each) { return text.starts_with(each); });
    if (code == std::end(codes)) return {};
    const auto kind = Kinds(code - std::begin(codes));
    text.remove_prefix(code->size());
    // Skips the id of a request for acknowledgement; the game never sends any.
    text.remove_prefix(std::min(text.find_first_not_of("0123456789"), text.size()));
    Json data = text.empty() ? Json() : Json::Parse(text);
    if (kind != Event) return {kind, "", std::move(data)};

    if (data.Kind != Json::List || data.Parts.empty() || data.Parts[0].second.Kind != Json::String) return {};
    Json argument = data.Parts.size() > 1 ? std::move(data.Parts[1].second) : Json();
    return {Event, std::move(data.Parts[0].second.Text), std::move(argument)};
} catch (const JsonError&) {
    return {};
}

std::string SocketPacket::Text(Kinds kind, std::string_view json) { return std::string(codes[kind]).append(json); }

std::string SocketPacket::EventText(const std::string& name, std::string_view argumentJson) {
    return Text(Event, '[' + ToJson(name) + ',' + std::string(argumentJson) + ']');
}

template struct RecordText<SocketTerms>;

}
