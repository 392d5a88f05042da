/*
 * Changes a JSON document in place by a list of operations. Each path is followed step by step
 * through the document as the earlier operations have left it, and ends in a place that may still
 * be empty. One count of passed members and one of copied bytes run through the whole patch, and
 * going over either limit throws.
 */
#include "json_patch.hpp"

#include <algorithm>
#include <charconv>

#include "routes.hpp"

namespace server {

using engine::Json;

// Without these limits, a short list of copies could fill the memory.
static constexpr std::size_t maxOperations = 1000, maxCopiedBytes = 1 << 20;
static constexpr std::size_t longestPath = 200;
// Every step that finds, adds or removes something passes over all members of an object or list. Meanwhile the server
// answers nobody else.
static constexpr std::size_t maxMembersPassed = 2'000'000;

namespace {

// The place of a value in its object or list. The value may not exist yet.
struct Place {
    Json& Parent;
    std::string Name;
    // Equals the number of members if nothing is there yet, so adding at this index appends.
    std::size_t Index;

    bool IsTaken() const { return Index < Parent.Parts.size(); }
    Json& Value() const {
        if (!IsTaken()) throw Refusal("a path leads to nothing");
        return Parent.Parts[Index].second;
    }
    void Remove() const {
        // Called only for its check, because erasing at the end of the list would be undefined.
        Value();
        Parent.Parts.erase(Parent.Parts.begin() + std::ptrdiff_t(Index));
    }
    void Add(Json value) const {
        // An object keeps one member for a name, so a taken name gets the new value. In a list,
        // the later elements move back instead.
        if (Parent.Kind == Json::Object && IsTaken()) Value() = std::move(value);
        else Parent.Parts.emplace(Parent.Parts.begin() + std::ptrdiff_t(Index), Name, std::move(value));
    }
};

Place placeIn(Json& parent, std::string step, std::size_t& membersPassed) {
    membersPassed += parent.Parts.size();
    if (membersPassed > maxMembersPassed) throw Refusal("the patch is too much work");
    if (parent.Kind == Json::Object) {
        // The search goes on behind the decoded character, so ~01 becomes ~1 and not a slash.
        for (std::size_t i = 0; (i = step.find('~', i)) != step.npos; ++i)
            step.replace(i, 2, step[i + 1] == '1' ? "/" : "~");
        const auto found = std::ranges::find(parent.Parts, step, &std::pair<std::string, Json>::first);
        return {parent, step, std::size_t(found - parent.Parts.begin())};
    }
    std::size_t index = parent.Parts.size();
    // A step of "-" is no number and leaves the index as it is, at the end of the list.
    const auto [end, error] = std::from_chars(step.data(), step.data() + step.size(), index);
    const bool isIndex = step == "-" || (error == std::errc() && end == step.data() + step.size());
    if (parent.Kind != Json::List || !isIndex || index > parent.Parts.size()) throw Refusal("a path leads to nothing");
    return {parent, "", index};
}

Place placeOf(Json& document, const std::string& path, std::size_t& membersPassed) {
    if (!path.starts_with('/')) throw Refusal("a path begins with /");
    const std::vector<std::string> steps = Split(path.substr(1), '/');
    Json* parent = &document;
    // All steps but the last must lead to something. For /a/b, a has to exist and b need not.
    for (std::size_t i = 0; i + 1 < steps.size(); ++i) parent = &placeIn(*parent, steps[i], membersPassed).Value();
    return placeIn(*parent, steps.back(), membersPassed);
}

}

void ApplyPatch(Json& document, const Json& operations) {
    if (operations.Kind != Json::List || operations.Parts.size() > maxOperations)
        throw Refusal("a patch is a list of at most " + std::to_string(maxOperations) + " changes");
    std::size_t copiedBytes = 0, membersPassed = 0;
    for (const auto& [_, each] : operations.Parts) {
        const Fields operation(each);
        const std::string kind = operation.Name("op");
        const auto place = [&](const char* name) {
            return placeOf(document, operation.Text(name, longestPath), membersPassed);
        };
        const Json value = operation.Has("value") ? operation.Any("value") : Json();

        if (kind == "add") {
            place("path").Add(value);
        } else if (kind == "remove") {
            place("path").Remove();
        } else if (kind == "replace") {
            place("path").Value() = value;
        } else if (kind == "test") {
            if (place("path").Value() != value) throw Refusal("a value is not the expected one");
        } else if (kind == "copy" || kind == "move") {
            // The path is resolved after the removal, so its index counts without the moved
            // element: moving /0 to /2 in [a, b, c] gives [b, c, a].
            const std::string copy = engine::ToJson(place("from").Value());
            if ((copiedBytes += copy.size()) > maxCopiedBytes) throw Refusal("the patch copies too much");
            if (kind == "move") place("from").Remove();
            // The parser's limit keeps the document from getting deeper and deeper.
            place("path").Add(Json::Parse(copy));
        } else {
            throw Refusal("there is no such change");
        }
    }
}

}
