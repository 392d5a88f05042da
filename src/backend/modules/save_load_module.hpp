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

// The publisher's store for single values by key: char, bool, int, float and std::string. Its file is plain text with
// four lines an entry, and is read at first use. The preferences keep the checksum of the last save.
class SaveLoadModule : public engine::Object, public IModule {
public:
    SaveLoadModule(const engine::Files& files, engine::Preferences& preferences, const ModuleManager& modules,
                   std::string fileName)
        : _files(files), _fileName(std::move(fileName)), _preferences(preferences), _modules(modules) {}

    bool UsesKeyHashing() const { return bool(_hasher); }
    void UseKeyHashing(const IChecksumCheckerModule& hasher) { _hasher = &hasher; }

    template <class T> void Set(const std::string& key, const T& value) { set(key, supported(value)); }
    template <class T> T Get(const std::string& key) { return get(key, T(), false); }
    // A missing key takes the fallback, which is saved only along with a real change.
    template <class T> T Get(const std::string& key, const T& fallback) { return get(key, fallback, true); }
    void Clear();

    std::string SaveString() const;  // as the file holds it
    void SetSaveString(const std::string& text);

    void Save();
    virtual void Load();  // once; throws if the file is damaged

protected:
    bool isLoaded() const { return _isLoaded; }
    bool isAsLastSaved() const;  // also if that is not known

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
    std::vector<std::pair<std::string, std::string>> _foreign;  // key and lines of other types, which are written back
    bool _isDirty = false, _isLoaded = false, _needsToClearAfterLoad = false;
};

// The same with a backup, which holds the store as it was at the last good load and stands in for a damaged file.
class SaveLoadAndBackup : public SaveLoadModule {
public:
    SaveLoadAndBackup(const engine::Files& files, engine::Preferences& preferences, const ModuleManager& modules,
                      std::string fileName, std::string fileNameBackup)
        : SaveLoadModule(files, preferences, modules, std::move(fileName)),
          _fileNameBackup(std::move(fileNameBackup)) {}

    void Load() override;
    void LoadBackup();  // the file that it replaces is kept as ".damaged"

private:
    const std::string _fileNameBackup;
};

}
