#pragma once
#include <map>

#include "json.hpp"

namespace engine {

class Files;

// Small entries by name, texts and whole numbers, that the game finds again at its next start.
class Preferences {
public:
    explicit Preferences(const Files& files);
    ~Preferences();

    bool Has(const std::string& key) const { return _entries.contains(key); }
    std::string GetText(const std::string& key, const std::string& otherwise = "") const;  // also instead of a number
    int GetNumber(const std::string& key, int otherwise = 0) const;                        // 0 instead of a text
    void SetText(const std::string& key, const std::string& value) { set(key, {Json::String, value}); }
    void SetNumber(const std::string& key, int value) { set(key, {Json::Number, std::to_string(value)}); }
    void Delete(const std::string& key);
    void Flush();  // writes them at once and not only at the end

    bool WereEverDamaged() const;  // then the file was set aside, and entries may be missing
    void KeepCopy();               // beside the file, before entries are replaced that cannot be had again

private:
    void set(const std::string& key, Json value);

    const Files& _files;
    std::map<std::string, Json> _entries;
    bool _isChanged = false;
};

}
