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
    if (isOlder || current.Find("$ref") || IsOther(stored, loaded, current)) return current;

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

// Whether the current record has taken the place of the stored one.
bool UnreadParts::State::IsOther(const Json& stored, const Json& loaded, const Json& current) const {
    const auto identity = Notes.Identities.find(&stored);
    if (identity == Notes.Identities.end()) return false;
    const Json *const before = loaded.Find(identity->second), *const now = current.Find(identity->second);
    return !before || !now || *before != *now;
}

// Items may have been removed, moved, changed and added since the list was read. Only those with an identity are found
// again, as a guess could give one what belongs to another.
Json UnreadParts::State::MergeItems(const Json& stored, const Json& loaded, const Json& current) const {
    std::vector<const Json*> read;
    for (const auto& [name, item] : stored.Parts)
        if (!Notes.Unread.contains(&item)) read.push_back(&item);
    if (read.size() != loaded.Parts.size()) return current;

    Json merged{Json::List};
    for (const auto& [none, item] : current.Parts) {
        std::vector<std::size_t> same;
        for (std::size_t i = 0; i < read.size(); ++i)
            if (Notes.Identities.contains(read[i]) && !IsOther(*read[i], loaded.Parts[i].second, item))
                same.push_back(i);
        const bool isFound = same.size() == 1;
        merged.Parts.emplace_back("", isFound ? Merge(*read[same[0]], loaded.Parts[same[0]].second, item) : item);
    }
    for (std::size_t i = 0; i < stored.Parts.size(); ++i)
        if (const auto& [none, item] = stored.Parts[i]; Notes.Unread.contains(&item) && !hasSharedIds(item))
            merged.Parts.insert(merged.Parts.begin() + std::ptrdiff_t(std::min(i, merged.Parts.size())),
                                stored.Parts[i]);
    return merged;
}

}
