#include "preferences.hpp"

#include "files.hpp"
#include "record_members.hpp"

namespace engine {

static constexpr auto fileName = "preferences.json", damagedName = "preferences.json.damaged";

Preferences::Preferences(const Files& files) : _files(files) {
    if (!_files.Has(fileName)) return;
    try {
        _entries = FromJson<decltype(_entries)>(_files.Read(fileName));
    } catch (const std::runtime_error& error) {
        const std::string aside = _files.FreeName(damagedName);
        LogError(std::string("The preferences cannot be read, and are set aside as ") + aside + ": " + error.what());
        _files.Move(fileName, aside);
    }
}

bool Preferences::WereEverDamaged() const { return _files.Has(damagedName); }

void Preferences::KeepCopy() { _files.Write(_files.FreeName(std::string(fileName) + ".old"), ToJson(_entries)); }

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
