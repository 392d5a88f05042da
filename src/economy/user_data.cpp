#include "user_data.hpp"

#include "engine/records/record_members.hpp"

using namespace engine;

static constexpr auto userDataVersion = "UserData_v1";

void Write(JsonWriter& writer, const UserData& user) {
    writer.Open('{');
    writer.Name("$version");
    writer.String(userDataVersion);
    for (const auto& [name, entry] : user._members) {
        writer.Name(name);
        if (entry.ToText) writer.Token(entry.Unread.AddTo(entry.ToText(entry.Record)));
        else writer.Value(entry.Stored);
    }
    writer.Close('}');
}

bool Read(JsonReader& reader, const Json& json, UserData& user) {
    const Json* const members = reader.Expect(json, Json::Object);
    if (!members) return false;
    if (const Json* const version = members->Find("$version"); version && version->Text != userDataVersion)
        reader.SkipVersion(*version);
    for (const auto& [name, part] : members->Parts)
        if (!name.starts_with('$')) user._members[name].Stored = part;
    return true;
}
