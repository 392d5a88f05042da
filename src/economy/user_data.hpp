#pragma once
#include <any>
#include <map>
#include <memory>

#include "engine/records/unread_parts.hpp"

namespace engine {
class JsonReader;
}

// Records about the player that are saved with the kingdom. Each part of the game adds its own:
//     context.Instance(context.Get<UserData>().Member<VIP>("VIP"));
// One source file must contain  template struct engine::RecordText<VIP>;
// Members that nobody asks for stay as they are stored, and so do the parts of a member that cannot be read.
class UserData {
public:
    template <class T> T& Member(const std::string& name) {
        Entry& entry = _members[name];
        if (!entry.Record.has_value()) {
            const auto record = std::make_shared<T>();
            if (entry.Stored.Kind != engine::Json::Null) entry.Unread.Read(entry.Stored, *record);
            entry.Record = record;
            entry.ToText = [](const std::any& own) {
                return engine::StringSerializationAPI::Serialize(*std::any_cast<std::shared_ptr<T>>(own));
            };
        }
        return *std::any_cast<std::shared_ptr<T>>(entry.Record);
    }

    friend void Write(engine::JsonWriter& writer, const UserData& user);
    friend bool Read(engine::JsonReader& reader, const engine::Json& json, UserData& user);

private:
    struct Entry {
        engine::Json Stored;
        std::any Record;
        engine::UnreadParts Unread;
        std::string (*ToText)(const std::any&) = nullptr;
    };

    std::map<std::string, Entry> _members;
};
