/*
 * Connects the texts with the design data and the program. The fallback language is the measure
 * for both uses of the design side: Register makes its ids known, and Check compares the other
 * languages with it and collects the differences as messages. Bind provides the texts and the
 * localizer at run time.
 */
#include "setup.hpp"

#include <regex>

#include "engine/core/container.hpp"
#include "engine/design/design.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/json.hpp"
#include "engine/records/preferences.hpp"
#include "localizer.hpp"

namespace fs = std::filesystem;

// Ids come from the fallback language because load consults it last, so an id that it has can be
// shown in any language. A mistake in its files throws here.
void shell::texts::Register(engine::Design& design, const fs::path& folder) {
    design.Know<TextId>(engine::KeysOf(ReadTexts(folder / BundledTexts::FallbackLanguage)));
}

static std::set<std::string> placeholdersOf(const std::string& text) {
    // Also matches a brace without its partner, so "{0" differs from "{0}". As the result is a
    // set, order and repetition do not matter.
    static const std::regex braces(R"(\{[^}]*\}?|\})");
    return {std::sregex_token_iterator(text.begin(), text.end(), braces), {}};
}

// A language that somebody has begun lacks hundreds of texts, so only the first ones are named.
static void expectAll(const fs::path& language, const Texts& texts, const Texts& needed, engine::Names& mistakes) {
    constexpr int named = 10;
    int missing = 0;
    std::string list;
    // Counting goes on after the tenth name: with 12 missing texts, ten are named and " and 2
    // more" follows.
    for (const auto& [id, text] : needed)
        if (!texts.contains(id) && ++missing <= named) list += (missing > 1 ? ", \"" : " lacks \"") + id + '"';
    if (missing > named) list += " and " + std::to_string(missing - named) + " more";
    if (missing > 0) mistakes.push_back(language.string() + list);
}

static engine::Names mistakesIn(const fs::path& language, const Texts& english) try {
    engine::Names mistakes;
    const Texts texts = ReadTexts(language);
    expectAll(language, texts, english, mistakes);
    // The same comparison the other way round finds ids that only this language has, and reports
    // them as lacking in English.
    expectAll(language.parent_path() / BundledTexts::FallbackLanguage, english, texts, mistakes);
    for (const auto& [id, text] : texts)
        if (english.contains(id) && placeholdersOf(text) != placeholdersOf(english.at(id)))
            mistakes.push_back(language.string() + ": \"" + id +
                               "\" has other placeholders than in English: " + english.at(id));
    return mistakes;
} catch (const engine::JsonError& error) {
    // An unreadable file ends the check of this language with that single message, and Check goes
    // on with the next one.
    return {error.what()};
}

engine::Names shell::texts::Check(const fs::path& folder) {
    const Texts english = ReadTexts(folder / BundledTexts::FallbackLanguage);
    engine::Names mistakes;
    for (const auto& language : fs::directory_iterator(folder))
        if (language.is_directory()) std::ranges::move(mistakesIn(language, english), std::back_inserter(mistakes));
    return mistakes;
}

void shell::texts::Bind(engine::Container& program, const fs::path& folder) {
    // The localizer keeps only a reference to the bundled texts, so they belong in the container
    // and not in a local variable.
    program.Instance(BundledTexts::In(folder));
    program.Single<Localizer, ILocalizer>();
}
