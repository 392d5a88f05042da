#pragma once
#include <variant>

#include "checksum_checker.hpp"
#include "engine/core/log.hpp"

namespace engine {
class Files;
class Preferences;
}

namespace Quillop::Modules {

struct SaveLoadException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The publisher's store for single values by key: char, bool, int, float and std::string. The file is plain text with
// four lines per entry, and is read at first use. The preferences contain the checksum of the last save.
class SaveLoadModule : public engine::Object, public IModule {
public:
    SaveLoadModule(const engine::Files& files, engine::Preferences& preferences, const ModuleManager& modules,
                   std::string fileName)
        : _files(files), _fileName(std::move(fileName)), _preferences(preferences), _modules(modules) {}

    bool UsesKeyHashing() const { return bool(_hasher); }
    void UseKeyHashing(const IChecksumCheckerModule& hasher) { _hasher = &hasher; }

    template <class T> void Set(const std::string& key, const T& value) { set(key, supported(value)); }
    template <class T> T Get(const std::string& key) { return get(key, T(), false); }
    // Sets a missing key to the fallback. That alone causes no save, but the next save includes it.
    template <class T> T Get(const std::string& key, const T& fallback) { return get(key, fallback, true); }
    void Clear();

    std::string SaveString() const;  // the content of the file
    void SetSaveString(const std::string& text);

    void Save();
    virtual void Load();  // loads only once; throws if the file is damaged

protected:
    bool isLoaded() const { return _isLoaded; }
    bool isAsLastSaved() const;  // compares the checksums; also true if no checksum is stored

    const engine::Files& _files;
    const std::string _fileName;

private:
    using Value = std::variant<char, bool, int, float, std::string>;
    struct Entry {
        std::string Key;
        SaveLoadModule::Value Value;
    };
    using UnknownTag = void (*)(const std::string& key, const std::string& tag, std::size_t line);

    template <class T> static Value supported(const T& value) {
        if constexpr (boost::mp11::mp_contains<Value, T>::value) return value;
        else if constexpr (std::convertible_to<const T&, std::string>) return std::string(value);
        else throw SaveLoadException("Type is not supported! " + engine::NameOf(typeid(T)));
    }
    template <class T> T get(const std::string& key, const T& fallback, bool keepsFallback) {
        const Value value = valueOf(key, supported(fallback), keepsFallback);
        if constexpr (boost::mp11::mp_contains<Value, T>::value) return std::get<T>(value);
        else return fallback;
    }

    static std::optional<Value> parse(const std::string& tag, const std::string& text);
    Value valueOf(const std::string& key, Value fallback, bool keepsFallback);
    void set(const std::string& key, Value value);
    void put(const std::string& storedKey, Value value);
    std::string storedKeyOf(const std::string& key) const;
    void readFile();
    void take(const std::string& text, UnknownTag onUnknownTag);
    std::string checksumOfFile() const;

    engine::Preferences& _preferences;
    const ModuleManager& _modules;
    engine::Ref<const IChecksumCheckerModule> _hasher;
    std::vector<Entry> _values;
    // Keys and lines of entries with an unknown type, which are written back unchanged.
    std::vector<std::pair<std::string, std::string>> _foreign;
    bool _isDirty = false, _isLoaded = false, _needsToClearAfterLoad = false;
};

// A store with a backup: a copy of the file as it was last loaded without an error. It replaces a damaged file.
class SaveLoadAndBackup : public SaveLoadModule {
public:
    SaveLoadAndBackup(const engine::Files& files, engine::Preferences& preferences, const ModuleManager& modules,
                      std::string fileName, std::string fileNameBackup)
        : SaveLoadModule(files, preferences, modules, std::move(fileName)),
          _fileNameBackup(std::move(fileNameBackup)) {}

    void Load() override;
    void LoadBackup();  // renames the damaged file to end in ".damaged"

private:
    const std::string _fileNameBackup;
};

}
