#include "shared_objects.hpp"

#include <algorithm>
#include <functional>

namespace engine {

SharedObjects::Entry& SharedObjects::find(const void* object) {
    return *std::ranges::find(_entries, object, &Entry::Object);
}

bool SharedObjects::Add(const void* object) {
    if (std::ranges::count(_entries, object, &Entry::Object) > 0) return false;
    _entries.push_back({object});
    return true;
}

int SharedObjects::Refer(const void* object) {
    Entry& entry = find(object);
    if (!entry.Id) entry.Id = ++_ids;
    return entry.Id;
}

void SharedObjects::EndAt(const void* object, std::size_t bracket) { find(object).End = bracket; }

// Inserts the ids from the last to the first, so that no insertion moves the places of the others.
void SharedObjects::AddIds(std::string& text) {
    std::ranges::sort(_entries, std::greater(), &Entry::End);
    for (const Entry& entry : _entries) {
        const std::string id = "\"$id\":\"" + std::to_string(entry.Id) + '"';
        if (entry.Id) text.insert(entry.End, (text[entry.End - 1] == '{' ? "" : ",") + id);
    }
}

}
