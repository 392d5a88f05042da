/*
 * Keeps the texts of the current language in one map and answers lookups from it. The map is
 * filled by load, which combines a stored download with the bundled texts and then raises
 * OnLocalizerReady. Both Choose and TakeDownload end in load: the first after storing the choice,
 * the second after writing the download to the cache file, from which load reads it back.
 * Downloads and bundled files go through the same ParseTexts.
 */
#include "localizer.hpp"

#include <fstream>
#include <sstream>

#include "engine/design/reader.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"

using namespace engine;

static constexpr auto ChosenKey = "Language";
static constexpr auto NameId = "language.name";
static constexpr auto CacheFile = "translationData.txt";  // first line: the language; the rest: its texts
static constexpr char Verbatim = '=';
static constexpr std::size_t MaxParameters = 10;

// A verbatim name such as "=3 : 1" is no id, so it is exempt from the check against the known ids.
void Read(Reader& reader, const Value& value, TextId& target) {
    target.Name = value.Text;
    if (!value.Text.starts_with(Verbatim)) reader.ExpectKnown(value, typeid(TextId));
}

// One entry that is no string rejects the whole document, so callers never get half of the texts.
Texts ParseTexts(std::string_view json) {
    const Json document = Json::Parse(json);
    if (document.Kind != Json::Object) throw JsonError("ids with their texts are needed");
    Texts texts;
    for (const auto& [id, text] : document.Parts) {
        if (text.Kind != Json::String) throw JsonError(id + " is no text");
        texts[id] = text.Text;
    }
    return texts;
}

static void addFile(const std::filesystem::path& file, Texts& texts) try {
    Texts added = ParseTexts((std::ostringstream() << std::ifstream(file).rdbuf()).str());
    // merge moves over only the ids that are new and leaves the others in `added`. Whatever
    // remains there is therefore a duplicate from an earlier file.
    texts.merge(added);
    if (!added.empty()) throw JsonError(added.begin()->first + " stands in another file, too");
} catch (const JsonError& error) {
    throw JsonError(file.string() + ": " + error.what());
}

// The order in which a directory is listed is unspecified, so a duplicate id must be an error:
// otherwise chance would decide which text wins.
Texts ReadTexts(const std::filesystem::path& folder) {
    Texts texts;
    for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder))
        if (file.extension() == ".json") addFile(file, texts);
    return texts;
}

BundledTexts BundledTexts::In(const std::filesystem::path& folder) {
    BundledTexts bundled;
    for (const auto& language : std::filesystem::directory_iterator(folder))
        if (language.is_directory())
            Guard(typeid(BundledTexts), [&] { bundled.ByLanguage[language.path().filename()] = ReadTexts(language); });
    // A folder without texts would otherwise count as a bundled language and be offered to the
    // player.
    std::erase_if(bundled.ByLanguage, [](const auto& language) { return language.second.empty(); });
    return bundled;
}

Localizer::Localizer(const BundledTexts& bundled, const Files& files, Preferences& preferences,
                     const DeviceInfo& device)
    : _bundled(bundled), _files(files), _preferences(preferences) {
    load(preferences.GetText(ChosenKey, device.Language));
}

// Uses the downloaded texts, then the bundled ones, then those of the fallback language. A later source only adds texts
// that are missing.
void Localizer::load(std::string language) {
    // The wish is kept even if there are no texts for it yet. With "fr" wanted but not bundled,
    // _language becomes "en", and TranslationModule can still ask for "fr".
    _wanted = language;
    _language = _bundled.ByLanguage.contains(language) ? language : BundledTexts::FallbackLanguage;
    _texts.clear();
    Guard(typeid(Localizer), [&] {
        const std::string cache = _files.Has(CacheFile) ? _files.Read(CacheFile) : "";
        const std::string cached = cache.substr(0, cache.find('\n'));
        // The stored download is used for the wanted language or for the one that stands in for
        // it. A download in a third language is left alone.
        if (cached != _wanted && cached != _language) return;
        // The rest still starts with the line break, which JSON permits as white space. _language
        // changes only after parsing has succeeded, so a broken cache leaves the bundled choice in
        // force.
        _texts = ParseTexts(cache.substr(cached.size()));
        _language = cached;
    });
    // merge never replaces an existing text, but it takes entries out of its source, hence the
    // copies. If downloaded "fr" texts have no name, the first round enters "fr", before "en" can
    // add its own name.
    for (const std::string& source : {_language, std::string(BundledTexts::FallbackLanguage)}) {
        if (_bundled.ByLanguage.contains(source)) _texts.merge(Texts(_bundled.ByLanguage.at(source)));
        _texts.try_emplace(NameId, _language);  // that of the fallback language would be wrong
    }
    OnLocalizerReady();
}

// Spaces around an id are ignored: " a.b " has first = 1 and a length of 3, which gives "a.b". An
// id that is empty or has only spaces comes back unchanged.
std::string Localizer::Localize(const std::string& id) const {
    if (id.starts_with(Verbatim)) return id.substr(1);
    const std::size_t first = id.find_first_not_of(' ');
    if (first == id.npos) return id;
    const auto found = _texts.find(id.substr(first, id.find_last_not_of(' ') + 1 - first));
    return found == _texts.end() ? "translation not found for " + id : found->second;
}

std::string Localizer::LocalizeWith(const std::string& id, std::vector<std::string> parameters) const {
    // Filling up to ten parameters gives {0} to {9} a value. With one parameter, {1} to {9} show
    // "X", and so does a parameter that is itself empty.
    parameters.resize(MaxParameters);
    std::ranges::replace(parameters, "", "X");
    return FormatWith(Localize(id), parameters);
}

std::vector<std::string> Localizer::Languages() const {
    std::vector<std::string> languages = KeysOf(_bundled.ByLanguage);
    // A language that exists only as a download is listed while it is in use.
    if (!_bundled.ByLanguage.contains(_language)) languages.push_back(_language);
    return languages;
}

std::string Localizer::NameOf(const std::string& language) const {
    const auto bundled = _bundled.ByLanguage.find(language);
    // For a language that is not bundled, _texts is right only if that language is the current
    // one, which is the only such case that Languages returns.
    const Texts& texts = bundled == _bundled.ByLanguage.end() ? _texts : bundled->second;
    const auto name = texts.find(NameId);
    return name == texts.end() ? language : name->second;
}

void Localizer::Choose(const std::string& language) {
    if (language == _language) return;
    _preferences.SetText(ChosenKey, language);
    _preferences.Flush();
    load(language);
    // Raised after load, because TranslationModule reads WantedLanguage in response.
    OnLanguageChosen();
}

void Localizer::TakeDownload(const std::string& language, const std::string& json) {
    if (language != _wanted && language != _language) return;  // the player has chosen another language meanwhile
    // Parsed once before writing, so that an unreadable download cannot replace a good cache.
    try {
        ParseTexts(json);
    } catch (const JsonError& error) {
        return LogWarning(std::string("The downloaded texts cannot be read: ") + error.what());
    }
    _files.Write(CacheFile, language + '\n' + json);
    // Loads the wanted language, not the downloaded one: if "en" arrived as a substitute for "fr",
    // the wish for "fr" must survive.
    load(_wanted);
}
