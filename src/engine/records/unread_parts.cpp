#include "unread_parts.hpp"

#include <algorithm>

namespace engine {

std::string UnreadParts::AddTo(std::string record) const {
    if (!_state) return record;
    JsonWriter writer(JsonForm::Annotated);
    writer.Value(_state->Merge(_state->Stored, _state->Loaded, Json::Parse(record)));
    return writer.Finish();
}

// The ids of shared objects are given anew whenever a record is written, so an old one may mean another object by now.
// No part with such an id is written back.
static bool hasSharedIds(const Json& json) {
    return std::ranges::any_of(json.Parts, [](const auto& part) {
        return part.first == "$id" || part.first == "$ref" || hasSharedIds(part.second);
    });
}

Json UnreadParts::State::Merge(const Json& stored, const Json& loaded, const Json& current) const {
    if (current == loaded && !hasSharedIds(stored)) return stored;
    if (stored.Kind != current.Kind || loaded.Kind != current.Kind) return current;
    if (current.Kind == Json::Object) return MergeMembers(stored, loaded, current);
    return current.Kind == Json::List ? MergeItems(stored, loaded, current) : current;
}

// A record in the layout of a newer version of the game keeps that layout. One in an older layout is written anew, as
// its members may have had another meaning.
Json UnreadParts::State::MergeMembers(const Json& stored, const Json& loaded, const Json& current) const {
    const Json *const version = stored.Find("$version"), *const own = loaded.Find("$version");
    const bool isOlder = version && own && *version != *own && !Notes.Unread.contains(version);
    if (isOlder || current.Find("$ref") || IsSame(stored, loaded, current) == false) return current;

    Json merged{Json::Object};
    for (const auto& [name, part] : current.Parts) {
        const Json *const before = stored.Find(name), *const read = loaded.Find(name);
        merged.Parts.emplace_back(name, before && read && name != "$id" ? Merge(*before, *read, part) : part);
    }
    for (const auto& [name, part] : stored.Parts)
        if (!current.Find(name) && Notes.Unread.contains(&part) && !hasSharedIds(part))
            merged.Parts.emplace_back(name, part);
    return merged;
}

// False if the current record has taken the place of the stored one. Empty if the stored one has no identity.
std::optional<bool> UnreadParts::State::IsSame(const Json& stored, const Json& loaded, const Json& current) const {
    const auto identity = Notes.Identities.find(&stored);
    if (identity == Notes.Identities.end()) return {};
    const Json *const before = loaded.Find(identity->second), *const now = current.Find(identity->second);
    if (!before || !now || *before != *now) return false;
    // A map is written in the order of its keys, so the loaded record may be that of another entry.
    const Json* const own = stored.Find(identity->second);
    return !own || *own == *before || Notes.Unread.contains(own);
}

// Items may have been removed, moved, changed and added since the list was read. Only those with an identity are found
// again, as a guess could give one what belongs to another. Records that share an identity are matched in their order,
// unless their number has changed.
Json UnreadParts::State::MergeItems(const Json& stored, const Json& loaded, const Json& current) const {
    std::vector<const Json*> read;
    for (const auto& [name, item] : stored.Parts)
        if (!Notes.Unread.contains(&item)) read.push_back(&item);
    if (read.size() != loaded.Parts.size()) return current;

    const auto placesOf = [this](const Json& item, const Json& before, const Json& list) {
        std::vector<std::size_t> places;
        for (std::size_t i = 0; i < list.Parts.size(); ++i)
            if (IsSame(item, before, list.Parts[i].second) == true) places.push_back(i);
        return places;
    };
    Json merged = current;
    for (std::size_t i = 0; i < read.size(); ++i) {
        const Json& before = loaded.Parts[i].second;
        const auto then = placesOf(*read[i], before, loaded), now = placesOf(*read[i], before, current);
        if (then.empty() || then.size() != now.size()) continue;
        Json& item = merged.Parts[now[std::ranges::find(then, i) - then.begin()]].second;
        item = Merge(*read[i], before, item);
    }
    for (std::size_t i = 0; i < stored.Parts.size(); ++i)
        if (const auto& [none, item] = stored.Parts[i];
            Notes.Unread.contains(&item) && !hasSharedIds(item) && placesOf(item, item, current).empty())
            merged.Parts.insert(merged.Parts.begin() + std::ptrdiff_t(std::min(i, merged.Parts.size())),
                                stored.Parts[i]);
    return merged;
}

}
