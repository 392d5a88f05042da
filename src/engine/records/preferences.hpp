#pragma once
#include <map>

#include "json.hpp"

namespace engine {

class Files;

// Texts and whole numbers that the game stores under a name, and finds again at its next start.
class Preferences {
public:
    explicit Preferences(const Files& files);
    ~Preferences();

    bool Has(const std::string& key) const { return _entries.contains(key); }
    // Returns `otherwise` also if the entry is a number.
    std::string GetText(const std::string& key, const std::string& otherwise = "") const;
    int GetNumber(const std::string& key, int otherwise = 0) const;  // returns 0 if the entry is a text
    void SetText(const std::string& key, const std::string& value) { set(key, {Json::String, value}); }
    void SetNumber(const std::string& key, int value) { set(key, {Json::Number, std::to_string(value)}); }
    void Delete(const std::string& key);
    void Flush();  // writes them at once instead of at the end of the game

    bool WereEverDamaged() const;  // the damaged file was kept under another name, and entries may be missing
    void KeepCopy();  // copies the file, for a caller that is about to replace entries that cannot be restored

private:
    void set(const std::string& key, Json value);

    const Files& _files;
    std::map<std::string, Json> _entries;
    bool _isChanged = false;
};

}
