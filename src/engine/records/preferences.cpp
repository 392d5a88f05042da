#include "preferences.hpp"

#include "files.hpp"
#include "record_members.hpp"

namespace engine {

static constexpr auto fileName = "preferences.json";

Preferences::Preferences(const Files& files) : _files(files) {
    if (!_files.Has(fileName)) return;
    const bool isRead = Guard(typeid(*this), [&] { _entries = FromJson<decltype(_entries)>(_files.Read(fileName)); });
    if (!isRead) _files.Copy(fileName, std::string(fileName) + ".damaged");
}

Preferences::~Preferences() {
    Guard(typeid(*this), [&] { Flush(); });
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) const {
    const auto entry = _entries.find(key);
    return entry != _entries.end() && entry->second.Kind == Json::String ? entry->second.Text : otherwise;
}

int Preferences::GetNumber(const std::string& key, int otherwise) const {
    const auto entry = _entries.find(key);
    if (entry == _entries.end()) return otherwise;
    return entry->second.Kind == Json::Number ? std::atoi(entry->second.Text.c_str()) : 0;
}

void Preferences::set(const std::string& key, Json value) {
    _entries[key] = std::move(value);
    _isChanged = true;
}

void Preferences::Delete(const std::string& key) { _isChanged |= _entries.erase(key) > 0; }

void Preferences::Flush() {
    if (_isChanged) _files.Write(fileName, ToJson(_entries));
    _isChanged = false;
}

}
