/*
 * Computes the JSON Patch that turns one document into another. Patch::Compare walks both values
 * together: objects by the names of their members, lists by pairing their items from front to
 * back. Each difference is appended to Steps, whose order matters.
 */
#include "json_patch.hpp"

#include <algorithm>

using engine::Json;

namespace {

// Escapes the name as JSON Pointer demands, so a member a/b below /saveGame gives /saveGame/a~1b.
// Unescaped, the slash would start another level.
std::string below(std::string path, const std::string& name) {
    path += '/';
    for (const char letter : name) path += letter == '~' ? "~0" : letter == '/' ? "~1" : std::string(1, letter);
    return path;
}

// An item without an id matches whatever comes next, so plain values pair up by position: 1,2,3
// against 1,3 replaces index 1 with 3 and removes index 2.
bool areOneItem(const Json& a, const Json& b) {
    const Json *const first = a.Find("id"), *const second = b.Find("id");
    return !first || !second || *first == *second;
}

struct Patch {
    std::vector<PatchObject> Steps;

    // Equal values yield no step. Values of different kinds, and plain values that differ, are
    // replaced whole.
    void Compare(const Json& old, const Json& current, const std::string& path) {
        if (old == current) return;
        if (old.Kind == Json::Object && current.Kind == Json::Object) compareMembers(old, current, path);
        else if (old.Kind == Json::List && current.Kind == Json::List) compareItems(old, current, path);
        else Steps.push_back({"replace", path, current});
    }

private:
    void compareMembers(const Json& old, const Json& current, const std::string& path) {
        for (const auto& [name, value] : old.Parts)
            if (!current.Find(name)) Steps.push_back({"remove", below(path, name)});
        for (const auto& [name, value] : current.Parts) {
            if (const Json* before = old.Find(name)) Compare(*before, value, below(path, name));
            else Steps.push_back({"add", below(path, name), value});
        }
    }

    // The steps are applied one after another, so each index counts in the list as the earlier steps have left it.
    void compareItems(const Json& old, const Json& current, const std::string& path) {
        // Old items before this point are already matched or removed. It only moves forward, so an
        // item that has changed places may be removed and added again: ids A,B,C against C,A give
        // remove 0, remove 0, add 1.
        auto unmatched = old.Parts.begin();
        for (std::size_t index = 0; index < current.Parts.size(); ++index) {
            const Json& item = current.Parts[index].second;
            const std::string place = below(path, std::to_string(index));
            const auto isIt = [&](const auto& part) { return areOneItem(part.second, item); };
            const auto before = std::find_if(unmatched, old.Parts.end(), isIt);
            if (before == old.Parts.end()) {
                Steps.push_back({"add", place, item});
                continue;
            }
            // Each removal moves the following items up, so all the skipped items are removed at
            // the same index.
            Steps.insert(Steps.end(), before - unmatched, {"remove", place});
            Compare(before->second, item, place);
            unmatched = before + 1;
        }
        // The old items left over now stand right behind the current ones, so they are all removed
        // at the index that equals the new length.
        const std::string end = below(path, std::to_string(current.Parts.size()));
        Steps.insert(Steps.end(), old.Parts.end() - unmatched, {"remove", end});
    }
};

}

std::vector<PatchObject> DiffUtil::GetPatchJson(const Json& old, const Json& current) {
    Patch patch;
    patch.Compare(old, current, "/saveGame");
    return std::move(patch.Steps);
}
