#include "unread_parts.hpp"

#include <algorithm>

namespace engine {

std::string UnreadParts::AddTo(std::string record) const {
    if (!_state) return record;
    JsonWriter writer(JsonForm::Annotated);
    writer.Value(_state->Merge(_state->Stored, _state->Loaded, Json::Parse(record)));
    return writer.Finish();
}

Json UnreadParts::State::Merge(const Json& stored, const Json& loaded, const Json& current) const {
    if (current == loaded) return stored;
    if (stored.Kind != current.Kind || loaded.Kind != current.Kind) return current;
    if (current.Kind == Json::Object) return MergeMembers(stored, loaded, current);
    return current.Kind == Json::List ? MergeItems(stored, loaded, current) : current;
}

// A record in the layout of a newer version of the game keeps that layout, with all members that are unknown here. One
// in an older layout is written anew, as its members may have had another meaning.
Json UnreadParts::State::MergeMembers(const Json& stored, const Json& loaded, const Json& current) const {
    const Json *const version = stored.Find("$version"), *const own = loaded.Find("$version");
    const bool isNewer = version && Unread.contains(version);
    if (version && own && *version != *own && !isNewer) return current;

    Json merged{Json::Object};
    for (const auto& [name, part] : current.Parts) {
        const Json *const before = stored.Find(name), *const read = loaded.Find(name);
        merged.Parts.emplace_back(name, before && read ? Merge(*before, *read, part) : part);
    }
    for (const auto& [name, part] : stored.Parts)
        if (!current.Find(name) && (isNewer || Unread.contains(&part))) merged.Parts.emplace_back(name, part);
    return merged;
}

// Items may have been removed, changed and added since the list was read.
Json UnreadParts::State::MergeItems(const Json& stored, const Json& loaded, const Json& current) const {
    std::vector<const Json*> read;
    for (const auto& [name, item] : stored.Parts)
        if (!Unread.contains(&item)) read.push_back(&item);
    if (read.size() != loaded.Parts.size()) return current;

    Json merged{Json::List};
    std::size_t next = 0;  // the first item of `loaded` that has no counterpart yet
    for (std::size_t i = 0; i < current.Parts.size(); ++i) {
        const auto& item = current.Parts[i];
        const auto same = std::find(loaded.Parts.begin() + std::ptrdiff_t(next), loaded.Parts.end(), item);
        const bool isChanged = same == loaded.Parts.end();
        if (!isChanged) next = std::size_t(same - loaded.Parts.begin());
        const bool isNew = isChanged && loaded.Parts.size() - next != current.Parts.size() - i;
        merged.Parts.push_back(isNew ? item
                                     : std::pair("", Merge(*read[next], loaded.Parts[next].second, item.second)));
        if (!isNew) ++next;
    }
    for (std::size_t i = 0; i < stored.Parts.size(); ++i)
        if (Unread.contains(&stored.Parts[i].second))
            merged.Parts.insert(merged.Parts.begin() + std::ptrdiff_t(std::min(i, merged.Parts.size())),
                                stored.Parts[i]);
    return merged;
}

}
