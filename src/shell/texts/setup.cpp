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

void shell::texts::Bind(engine::Container& program, const std::filesystem::path& folder) {
    program.Instance(BundledTexts::In(folder));
    program.Single<Localizer, ILocalizer>();
}
