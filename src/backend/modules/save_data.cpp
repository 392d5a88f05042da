#include "save_data.hpp"

#include "engine/records/files.hpp"

namespace Quillop::Modules {

const engine::Json* SaveData::find(const std::string& key, const std::string& type) const {
    if (!data.contains(key)) throw std::out_of_range("there is no value under the key " + key);
    const engine::Json& value = data.at(key);
    if (value.Kind == engine::Json::Null) return nullptr;
    const engine::Json* const storedType = value.Find("$type");
    if (!storedType || storedType->Text != type)
        throw std::invalid_argument("the value under " + key + " is no " + type);
    const engine::Json* const content = value.Find("$content");
    return content ? content : &value;
}

std::string SaveDataSerializer::Serialize(const SaveData& source) const {
    const engine::Json values{engine::Json::Object, "", {source.data.begin(), source.data.end()}};
    const engine::Json type{engine::Json::String, "SaveData"};
    return engine::StringSerializationAPI::Serialize(
        engine::Json{engine::Json::Object, "", {{"data", values}, {"$type", type}}});
}

void SaveDataSerializer::SerializeAsync(const SaveData& source,
                                        const std::function<void(std::string)>& callback) const {
    if (callback) callback(Serialize(source));
}

SaveData SaveDataDeserializer::Deserialize(const std::string& source) const {
    const engine::Json json = engine::Json::Parse(source);
    const engine::Json* const values = json.Find("data");
    if (!values || values->Kind != engine::Json::Object) throw engine::JsonError("the text holds no SaveData");
    SaveData record;
    record.data = {values->Parts.begin(), values->Parts.end()};
    return record;
}

void SaveDataDeserializer::DeserializeAsync(const std::string& source,
                                            const std::function<void(SaveData)>& callback) const {
    if (callback) callback(Deserialize(source));
}

bool FileSaver::Save(const std::string& name, const SaveData& data) const {
    Folder.Write(name, SaveDataSerializer().Serialize(data));
    return true;
}

void FileSaver::SaveAsync(const std::string& name, const SaveData& data,
                          const std::function<void(bool)>& callback) const {
    if (callback) callback(Save(name, data));
}

SaveData FileLoader::Load(const std::string& name) const {
    return SaveDataDeserializer().Deserialize(Folder.Read(name));
}

void FileLoader::LoadAsync(const std::string& name, const std::function<void(SaveData)>& callback) const {
    if (callback) callback(Load(name));
}

}
