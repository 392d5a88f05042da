#include "save_load_module.hpp"

#include <charconv>
#include <sstream>

#include "engine/core/characters.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/text_tools.hpp"

namespace Quillop::Modules {

// In the order of the types in SaveLoadModule::Value.
static constexpr std::string_view typeTags[] = {"System.Char", "System.Boolean", "System.Int32", "System.Single",
                                                "System.String"};
static constexpr std::size_t linesPerEntry = 4;

// The checksum of the last file that any store has saved. Each store has a checksum of its own as well; otherwise a
// second store would look damaged.
static const std::string checksumKey = "SL";

namespace {

struct ValueText {
    std::string operator()(char value) const { return (*this)(std::string(1, value)); }
    std::string operator()(bool value) const { return value ? "True" : "False"; }
    std::string operator()(int value) const { return std::to_string(value); }
    std::string operator()(float value) const { return ToText(value); }
    std::string operator()(std::string value) const {
        std::erase_if(value, [](char letter) { return letter == '\n' || letter == '\r'; });
        return value;
    }
};

}

template <class T> static T storedNumber(const std::string& text) {
    T number;
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || stop != text.data() + text.size())
        throw SaveLoadException("'" + text + "' is no number");
    return number;
}

static bool storedBool(const std::string& text) {
    const std::string word = engine::ToLower(text);
    if (word != "true" && word != "false") throw SaveLoadException("'" + text + "' is neither true nor false");
    return word == "true";
}

static char storedChar(const std::string& text) {
    if (text.size() > 1) throw SaveLoadException("'" + text + "' is no character");
    return text.empty() ? '\n' : text[0];  // a line break is stored as an empty line
}

std::optional<SaveLoadModule::Value> SaveLoadModule::parse(const std::string& tag, const std::string& text) {
    if (tag == typeTags[0]) return storedChar(text);
    if (tag == typeTags[1]) return storedBool(text);
    if (tag == typeTags[2]) return storedNumber<int>(text);
    if (tag == typeTags[3]) return storedNumber<float>(text);
    if (tag == typeTags[4]) return text;
    return {};
}

std::string SaveLoadModule::storedKeyOf(const std::string& key) const {
    if (_hasher) return _hasher->CreateHashFromString(key, "SHA256");
    if (key.find_first_of("\r\n") != key.npos) throw SaveLoadException("A key cannot hold a line break!");
    return key;
}

SaveLoadModule::Value SaveLoadModule::valueOf(const std::string& key, Value fallback, bool keepsFallback) {
    Load();
    const std::string storedKey = storedKeyOf(key);
    const auto found = std::ranges::find(_values, storedKey, &Entry::Key);
    if (found == _values.end()) {
        if (keepsFallback) put(storedKey, fallback);
        return fallback;
    }
    if (found->Value.index() != fallback.index())
        throw SaveLoadException(
            Format("Value with key = '{0}' is not of type '{1}'!", storedKey, typeTags[fallback.index()]));
    return found->Value;
}

void SaveLoadModule::set(const std::string& key, Value value) {
    Load();
    put(storedKeyOf(key), std::move(value));
    _isDirty = true;
}

void SaveLoadModule::put(const std::string& storedKey, Value value) {
    std::erase_if(_values, [&](const Entry& entry) { return entry.Key == storedKey; });
    std::erase_if(_foreign, [&](const auto& entry) { return entry.first == storedKey; });
    _values.push_back({storedKey, std::move(value)});
}

void SaveLoadModule::Clear() {
    _needsToClearAfterLoad = !_isLoaded;
    _values.clear();
    _foreign.clear();
}

std::string SaveLoadModule::SaveString() const {
    std::string text;
    for (const auto& [key, value] : _values)
        text += Format("{0}\n{1}\n{2}\n\n", key, typeTags[value.index()], std::visit(ValueText(), value));
    for (const auto& [key, lines] : _foreign) text += lines;
    return text;
}

void SaveLoadModule::SetSaveString(const std::string& text) {
    take(text, [](const std::string& key, const std::string&, std::size_t) {
        engine::LogError("Unexpected TypeCode Empty for key = " + key);
    });
}

// If the text is damaged, this throws and changes nothing.
void SaveLoadModule::take(const std::string& text, UnknownTag onUnknownTag) {
    std::vector<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);) lines.push_back(line.substr(0, line.find('\r')));
    if (lines.size() % linesPerEntry != 0) throw SaveLoadException("Corrupted save file!\n" + text);

    std::vector<std::optional<Value>> parsed;
    for (std::size_t first = 0; first < lines.size(); first += linesPerEntry)
        parsed.push_back(parse(lines[first + 1], lines[first + 2]));

    _values.clear();
    _foreign.clear();
    for (std::size_t first = 0; first < lines.size(); first += linesPerEntry) {
        const std::string &key = lines[first], &tag = lines[first + 1];
        if (const std::optional<Value>& value = parsed[first / linesPerEntry]) {
            put(key, *value);
        } else {
            onUnknownTag(key, tag, first + 1);
            _foreign.emplace_back(key, Format("{0}\n{1}\n{2}\n\n", key, tag, lines[first + 2]));
        }
    }
}

void SaveLoadModule::Load() {
    if (_isLoaded) return;
    engine::LogInfo("Start Load!");
    _values.clear();
    _foreign.clear();
    if (!_needsToClearAfterLoad) readFile();
    _isLoaded = true;
}

void SaveLoadModule::readFile() {
    if (!_files.Has(_fileName)) {
        engine::LogWarning("Unable to find save file! " + _files.PathOf(_fileName).string());
        return;
    }
    const std::string text = _files.Read(_fileName);
    engine::LogInfo("Loaded decrypted file!");
    take(text, [](const std::string&, const std::string& tag, std::size_t line) {
        engine::LogError(Format("Unsupported type '{0}' in line {1}", tag, line));
    });
}

void SaveLoadModule::Save() {
    if (!_isDirty) return;
    _files.Write(_fileName, SaveString());
    const std::string checksum = checksumOfFile();
    _preferences.SetText(checksumKey, checksum);
    _preferences.SetText(checksumKey + '.' + _fileName, checksum);
    _preferences.Flush();  // if the new checksum were lost, the file would look damaged at the next start
}

std::string SaveLoadModule::checksumOfFile() const {
    const ChecksumCheckerModule own;
    const IChecksumCheckerModule* const registered = _modules.GetModule<IChecksumCheckerModule>();
    return (registered ? registered : &own)->CreateHashFromFile(_files.PathOf(_fileName), "MD5");
}

bool SaveLoadModule::isAsLastSaved() const {
    const std::string saved = _preferences.GetText(checksumKey + '.' + _fileName, _preferences.GetText(checksumKey));
    return saved.empty() || !_files.Has(_fileName) || saved == checksumOfFile();
}

void SaveLoadAndBackup::Load() {
    if (isLoaded()) return;
    try {
        if (isAsLastSaved()) {
            SaveLoadModule::Load();
            if (_files.Has(_fileName)) engine::Guard(typeid(*this), [&] { _files.Copy(_fileName, _fileNameBackup); });
            return;
        }
    } catch (const std::exception& error) {
        engine::LogError(std::string("Failed to load! BaseException:\n") + error.what());
    }
    try {
        LoadBackup();
    } catch (const std::exception& error) {
        engine::LogWarning(error.what());
        throw;
    }
}

void SaveLoadAndBackup::LoadBackup() {
    if (_files.Has(_fileNameBackup)) {
        const std::string backup = _files.Read(_fileNameBackup);
        if (_files.Has(_fileName) && _files.Read(_fileName) != backup)
            _files.Move(_fileName, _files.FreeName(_fileName + ".damaged"));
        _files.Write(_fileName, backup);
    }
    SaveLoadModule::Load();
}

}
