#include "design_watch.hpp"

#include "composition.hpp"
#include "engine/core/assign.hpp"
#include "engine/records/records.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/sprites.hpp"
#include "options.hpp"
#include "shell/texts/localizer.hpp"

using namespace std::chrono_literals;

// The rest, as the balance, reaches a running game only through the server.
static const engine::Names watched{"scenes",  "settings", "templates", "development", "models",
                                   "sprites", "sounds",   "music",     "texts"};

DesignWatch::DesignWatch(const Options& options, engine::Design& design, engine::ModelLibrary& models,
                         engine::Sprites& sprites, engine::Sounds& sounds, BundledTexts& texts, Localizer& localizer)
    : _options(options),
      _design(design),
      _models(models),
      _sprites(sprites),
      _sounds(sounds),
      _texts(texts),
      _localizer(localizer),
      _files(timesIn(watched)),
      _modelFiles(timesIn({"models"})) {}

DesignWatch::Times DesignWatch::timesIn(const engine::Names& folders) const {
    Times times;
    for (const std::string& folder : folders)
        for (const auto& file : std::filesystem::recursive_directory_iterator(_options.Design / folder)) {
            const std::string name = file.path().filename();
            if (name.starts_with('.') || name.ends_with('~')) continue;  // an editor's own files
            std::error_code isGone;
            times[file.path()] = last_write_time(file.path(), isGone).time_since_epoch().count();
        }
    return times;
}

void DesignWatch::Tick(float seconds) {
    if (_newModels.valid()) {
        if (_newModels.wait_for(0s) == std::future_status::ready) takeData();
        return;
    }
    if ((_sinceLook += seconds) < 1) return;
    _sinceLook = 0;
    if (!engine::Assign(_files, timesIn(watched))) return;
    if (!engine::Assign(_modelFiles, timesIn({"models"}))) return takeData();
    engine::LogInfo("the models are built again");
    _newModels = std::async(std::launch::async, [&options = _options] {
        engine::ModelLibrary built;
        built.Load(options.Design / "models", options.ModelCache);
        return built;
    });
}

void DesignWatch::takeData() try {
    std::optional<engine::ModelLibrary> newModels;
    if (_newModels.valid()) newModels = _newModels.get();
    engine::Design design;
    LoadDesign(design, _options);
    if (const engine::Names mistakes = CheckDesign(design, _options); !mistakes.empty()) {
        std::string text = "the design data have mistakes:";
        for (const std::string& mistake : mistakes) text += "\n    " + mistake;
        throw std::runtime_error(text);
    }
    _design.TakeData(design);
    if (newModels) _models.TakeModels(*newModels);
    _sprites.Load(_options.Design / "sprites");
    _sounds.Load(_options.Design);
    takeTexts();
    engine::LogInfo("the design data were read again");
} catch (const std::exception& error) {
    _modelFiles.clear();  // what was built is not in use yet
    engine::LogWarning(error.what());
    engine::LogWarning("the game goes on with the design data that it had");
}

void DesignWatch::takeTexts() {
    const BundledTexts texts = BundledTexts::In(_options.Design / "texts");
    if (!engine::Assign(_texts.ByLanguage, texts.ByLanguage)) return;
    // Texts that were downloaded at the start would hide the changed ones.
    const auto changed = _texts.ByLanguage.find(_localizer.Language());
    if (changed == _texts.ByLanguage.end()) return;
    engine::Json document{engine::Json::Object};
    for (const auto& [id, text] : changed->second) document.Parts.push_back({id, {engine::Json::String, text}});
    _localizer.TakeDownload(changed->first, engine::ToJson(document));
}
