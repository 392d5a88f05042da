#pragma once
#include <future>

#include "engine/core/container.hpp"
#include "engine/core/names.hpp"
#include "engine/scenery/model.hpp"

namespace engine {
class Design;
class Sounds;
class Sprites;
}
struct BundledTexts;
class Localizer;
struct Options;

// During development, takes changed design data into the running game, for everything that is made from now on. While
// they have mistakes, it logs those, and the game goes on with the data that it has.
class DesignWatch : public engine::Hooks {
public:
    DesignWatch(const Options& options, engine::Design& design, engine::ModelLibrary& models, engine::Sprites& sprites,
                engine::Sounds& sounds, BundledTexts& texts, Localizer& localizer);

private:
    using Times = std::map<std::string, long>;  // of the last change, by file
    Times timesIn(const engine::Names& folders) const;

    void Tick(float seconds) override;
    void takeData();
    void takeTexts();

    const Options& _options;
    engine::Design& _design;
    engine::ModelLibrary& _models;
    engine::Sprites& _sprites;
    engine::Sounds& _sounds;
    BundledTexts& _texts;
    Localizer& _localizer;
    float _sinceLook = 0;
    Times _files, _modelFiles;
    std::future<engine::ModelLibrary> _newModels;  // they take some seconds
};
