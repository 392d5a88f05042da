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

// The id of a text in design/texts, which is checked together with the design data. A name that begins with "=" is
// shown as it is: "=3 : 1" shows "3 : 1".
struct TextId {
    std::string Name;
};
void Read(engine::Reader& reader, const engine::Value& value, TextId& target);

using Texts = std::map<std::string, std::string>;      // by id
Texts ParseTexts(std::string_view json);               // throws a JsonError
Texts ReadTexts(const std::filesystem::path& folder);  // those of one language; throws a JsonError that names the file

// The texts that come with the game. Each language has a folder with any number of files. A language whose files have a
// mistake is left out, and the mistake is logged: whoever plays in another one does not need it.
struct BundledTexts {
    static constexpr auto FallbackLanguage = "en";
    static BundledTexts In(const std::filesystem::path& folder);

    std::map<std::string, Texts> ByLanguage;
};

// Translates texts into the language that the player has chosen, or else that of the device. It works from the first
// frame on, with the texts that were downloaded last, or with the bundled ones.
class Localizer : public ILocalizer {
public:
    Localizer(const BundledTexts& bundled, const engine::Files& files, engine::Preferences& preferences,
              const engine::DeviceInfo& device);

    std::string Localize(const std::string& id) const override;
    // Localize("town.level", 3) replaces {0} by 3. A placeholder without a parameter becomes "X".
    template <class... Args> std::string Localize(const std::string& id, const Args&... parameters) const {
        return LocalizeWith(id, {ToText(parameters)...});
    }
    std::string LocalizeWith(const std::string& id, std::vector<std::string> parameters) const;

    const std::string& Language() const { return _language; }  // like "de"
    // The language that the player has chosen. Its texts may not be downloaded yet.
    const std::string& WantedLanguage() const { return _wanted; }
    std::vector<std::string> Languages() const;
    std::string NameOf(const std::string& language) const;  // in that language; "fr" if it has no name yet
    void Choose(const std::string& language);               // also applies to later starts

    void TakeDownload(const std::string& language, const std::string& json);  // ignores texts that cannot be parsed

    engine::Event<> OnLanguageChosen;
    engine::Event<> OnLocalizerReady;  // raised again whenever the texts change

private:
    void load(std::string language);

    const BundledTexts& _bundled;
    const engine::Files& _files;
    engine::Preferences& _preferences;
    std::string _wanted, _language;
    Texts _texts;
};
