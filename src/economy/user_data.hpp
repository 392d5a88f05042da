#pragma once
#include <any>
#include <map>
#include <memory>

#include "engine/records/records.hpp"

namespace engine {
class JsonReader;
}

// Records about the player that are saved with the kingdom. Each part of the game adds its own:
//     context.Instance(context.Get<UserData>().Member<VIP>("VIP"));
// One source file must contain  template struct engine::RecordText<VIP>;
// Members that nobody asks for, or that cannot be read, stay as they are stored. An empty record replaces an unreadable
// one while the game runs, and is never saved.
class UserData {
public:
    template <class T> T& Member(const std::string& name) {
        Entry& entry = _members[name];
        if (!entry.Record.has_value()) {
            const auto record = std::make_shared<T>();
            try {
                if (entry.Stored.Kind != engine::Json::Null)
                    engine::StringSerializationAPI::ReadWhole(entry.Stored, *record);
            } catch (const std::exception& error) {
                markUnreadable(name, error);
                return *entry.Record.emplace<std::shared_ptr<T>>(std::make_shared<T>());
            }
            entry.Record = record;
            entry.Put = [](engine::JsonWriter& writer, const std::any& own) {
                engine::RecordText<T>::Put(writer, *std::any_cast<std::shared_ptr<T>>(own));
            };
        }
        return *std::any_cast<std::shared_ptr<T>>(entry.Record);
    }

    const std::vector<std::string>& UnreadableMembers() const { return _unreadable; }

    friend void Write(engine::JsonWriter& writer, const UserData& user);
    friend bool Read(engine::JsonReader& reader, const engine::Json& json, UserData& user);

private:
    struct Entry {
        engine::Json Stored;
        std::any Record;
        void (*Put)(engine::JsonWriter&, const std::any&) = nullptr;
    };

    void markUnreadable(const std::string& name, const std::exception& error);

    std::map<std::string, Entry> _members;
    std::vector<std::string> _unreadable;
};
