#pragma once
#include <map>

#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/records/records.hpp"

namespace engine {
class Files;
}

namespace Quillop::Modules {

// Stores values of any type by key, together with their type. To store lists, maps or records, include
// record_members.hpp.
class SaveData {
public:
    template <class T> void Set(const std::string& key, const T& value) {
        data[key] = engine::Json::Parse(engine::StringSerializationAPI::SerializeObject(value));
    }
    void Set(const std::string& key, const char* text) { Set(key, std::string(text)); }
    void Set(const std::string& key, std::nullptr_t) { data[key] = {}; }

    // Throws if the key is missing, or the value has another type.
    template <class T> T Get(const std::string& key) const {
        T value{};
        if (const engine::Json* stored = find(key, engine::RecordText<T>::TypeName()))
            engine::StringSerializationAPI::ReadWhole(*stored, value);
        return value;
    }
    std::size_t Count() const { return data.size(); }

private:
    friend struct SaveDataSerializer;
    friend struct SaveDataDeserializer;
    const engine::Json* find(const std::string& key, const std::string& type) const;  // null for an empty value

    std::map<std::string, engine::Json> data;
};

// Converts a SaveData to its file and back. The Async methods work at once, too, and do nothing without a callback.
struct SaveDataSerializer {
    std::string Serialize(const SaveData& source) const;
    void SerializeAsync(const SaveData& source, const std::function<void(std::string)>& callback) const;
};

struct SaveDataDeserializer {
    SaveData Deserialize(const std::string& source) const;  // throws if the text is no SaveData
    void DeserializeAsync(const std::string& source, const std::function<void(SaveData)>& callback) const;
};

struct FileSaver {
    const engine::Files& Folder;

    bool Save(const std::string& name, const SaveData& data) const;  // returns true, or throws
    void SaveAsync(const std::string& name, const SaveData& data, const std::function<void(bool)>& callback) const;
};

struct FileLoader {
    const engine::Files& Folder;

    SaveData Load(const std::string& name) const;
    void LoadAsync(const std::string& name, const std::function<void(SaveData)>& callback) const;
};

// Stores one SaveData in a file of the game's folder.
class SaveLoad : public engine::Component {
public:
    void Construct(const engine::Files& files) { _files = &files; }

    void Save(const SaveData& data) const { FileSaver{*_files}.Save(fileName, data); }
    void Load(const std::function<void(SaveData)>& callback) const {
        FileLoader{*_files}.LoadAsync(fileName, callback);
    }

private:
    std::string fileName = "saveData.json";

    const engine::Files* _files = nullptr;
    DESCRIBE(SaveLoad, (fileName))
};

}
