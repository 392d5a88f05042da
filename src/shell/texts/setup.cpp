#include "setup.hpp"

#include "engine/core/container.hpp"
#include "engine/design/design.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "localizer.hpp"

void shell::texts::Register(engine::Design& design, const std::filesystem::path& folder) {
    design.Know<TextId>(engine::KeysOf(BundledTexts::In(folder).ByLanguage[BundledTexts::FallbackLanguage]));
}

engine::Names shell::texts::Check(const std::filesystem::path& folder) {
    const auto byLanguage = BundledTexts::In(folder).ByLanguage;
    engine::Names mistakes;
    for (const auto& [language, texts] : byLanguage)
        for (const auto& [other, otherTexts] : byLanguage)
            for (const auto& [id, text] : texts)
                if (!otherTexts.contains(id))
                    mistakes.push_back((folder / other).string() + " lacks \"" + id + "\", which " + language + " has");
    return mistakes;
}

void shell::texts::Bind(engine::Container& program, const std::filesystem::path& folder) {
    program.Instance(BundledTexts::In(folder));
    program.Single<Localizer, ILocalizer>();
}
