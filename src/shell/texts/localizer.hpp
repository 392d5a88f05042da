#pragma once
#include <filesystem>
#include <map>

#include "engine/core/event.hpp"
#include "foundation/formatting.hpp"
#include "foundation/text_tools.hpp"

namespace engine {
class DeviceInfo;
class Files;
class Preferences;
class Reader;
struct Value;
}

// Names a text of design/texts, and is checked with the design data. What begins with "=" stands for itself: "=3 : 1".
struct TextId {
    std::string Name;
};
void Read(engine::Reader& reader, const engine::Value& value, TextId& target);

using Texts = std::map<std::string, std::string>;  // by their ids
Texts ParseTexts(std::string_view json);           // throws a JsonError

// The texts that come with the game: a folder for each language, with any number of files.
struct BundledTexts {
    static constexpr auto FallbackLanguage = "en";
    static BundledTexts In(const std::filesystem::path& folder);

    std::map<std::string, Texts> ByLanguage;
};

// Gives every text in the player's language: the one that he chose, or else that of his device. It is ready from the
// first frame on, with the texts that were downloaded last, or else with the bundled ones.
class Localizer : public ILocalizer {
public:
    Localizer(const BundledTexts& bundled, const engine::Files& files, engine::Preferences& preferences,
              const engine::DeviceInfo& device);

    std::string Localize(const std::string& id) const override;
    // Localize("town.level", 3) fills in {0}. A placeholder that gets nothing shows "X".
    template <class... Args> std::string Localize(const std::string& id, const Args&... parameters) const {
        return LocalizeWith(id, {ToText(parameters)...});
    }
    std::string LocalizeWith(const std::string& id, std::vector<std::string> parameters) const;

    const std::string& Language() const { return _language; }      // "de"
    const std::string& WantedLanguage() const { return _wanted; }  // also one that only the content service may have
    std::vector<std::string> Languages() const;
    std::string NameOf(const std::string& language) const;  // in that language
    void Choose(const std::string& language);               // also for later starts

    void TakeDownload(const std::string& language, const std::string& json);  // what cannot be read changes nothing

    engine::Event<> OnLanguageChosen;
    engine::Event<> OnLocalizerReady;  // again, with other texts

private:
    void load(std::string language);

    const BundledTexts& _bundled;
    const engine::Files& _files;
    engine::Preferences& _preferences;
    std::string _wanted, _language;
    Texts _texts;
};
