#include <filesystem>

#include "engine/core/colour.hpp"
#include "engine/core/log.hpp"
#include "engine/core/parallel.hpp"
#include "engine/records/files.hpp"
#include "growth.hpp"
#include "model_cache.hpp"

namespace engine {

using TextsByName = std::map<std::string, std::string>;

static TextsByName readFolder(const std::string& folder) {
    TextsByName files;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == ".json") files[file.path().stem()] = ReadFile(file);
    return files;
}

// A number that changes with every change of a text.
static std::uint64_t stampOf(const TextsByName& files) {
    std::string all = "format 4";  // increase it when the same texts are built into different models
    for (const auto& [name, text] : files) all += name + '\n' + text;
    return std::hash<std::string>()(all);
}

static Model outlineOf(const std::string& name, const ModelTexts& texts) {
    const ModelText& text = texts.Models.at(name);
    Model model{name, std::vector<ModelLook>(text.looks), {}, {}, text.tint.value_or(Paint()).Colour, text.cast != 0};
    for (const SmokeText& smoke : text.smoke)
        model.Chimneys.push_back({smoke.at, smoke.s, smoke.lv.First - 1, smoke.lv.Last - 1});
    for (const BurstText& b : text.burst) {
        const glm::vec3 tint = b.c ? b.c->Colour : texts.Models.at(b.use).tint.value_or(Paint()).Colour;
        model.Bursts.push_back({b.use, tint, b.n, b.pull != 0, b.at, b.t, b.gap, b.life, b.out, b.up, b.fwd, b.fall,
                                b.drag, b.spin, b.s.x, b.s.y, b.a});
    }
    return model;
}

static BuiltModels build(const ModelTexts& texts) {
    BuiltModels built;
    for (const auto& [name, paint] : texts.Palette) built.Palette.push_back({name, paint.Colour});
    std::vector<std::pair<std::size_t, int>> looks;
    for (const auto& [name, text] : texts.Models) {
        for (int look = 0; look < text.looks; ++look) looks.emplace_back(built.Models.size(), look);
        built.Models.push_back(outlineOf(name, texts));
    }
    InParallel(looks.size(), [&](std::size_t i) {
        const auto [index, look] = looks[i];
        Model& model = built.Models[index];
        try {
            model.Looks[look] = BuildLook(texts.Models.at(model.Name), look + 1, texts);
        } catch (const std::range_error& error) {
            throw std::range_error("the model " + model.Name + " cannot be built: " + error.what());
        }
    });
    return built;
}

void ModelLibrary::Load(const std::string& folder, const std::string& cacheFile) {
    const TextsByName files = readFolder(folder);
    const std::uint64_t stamp = stampOf(files);
    std::optional<BuiltModels> models = ReadModelCache(cacheFile, stamp);
    if (!models) {
        models = build(ReadModelTexts(files, folder));
        Guard(typeid(*this), [&] { WriteModelCache(cacheFile, stamp, *models); });
    }
    _models.clear();
    _palette.clear();
    for (Model& model : models->Models) _models.emplace(model.Name, std::move(model));
    for (const auto& [name, colour] : models->Palette) _palette[name] = colour;
}

void ModelLibrary::TakeModels(ModelLibrary& newer) {
    std::map<std::string, Model>& replaced = _replaced.emplace_back();
    for (auto& [name, model] : newer._models) {
        if (const auto own = _models.find(name); own != _models.end()) {
            if (AreSame(own->second, model)) continue;
            replaced.insert(_models.extract(own));
        }
        _models.emplace(name, std::move(model));
    }
    newer._palette.merge(_palette);
    _palette = std::move(newer._palette);
}

const Model* ModelLibrary::Find(const std::string& name) const {
    const auto found = _models.find(name);
    return found == _models.end() ? nullptr : &found->second;
}

const Model& ModelLibrary::Get(const std::string& name) const {
    if (const Model* model = Find(name)) return *model;
    throw std::out_of_range("there is no model " + name);
}

glm::vec3 ModelLibrary::ColourOf(const std::string& name) const {
    const std::optional<Colour> written = engine::ColourOf(name);
    return written ? glm::vec3(*written) : _palette.at(name);
}

}
