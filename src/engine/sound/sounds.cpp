#include "sounds.hpp"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/log.hpp"

namespace engine {

static std::string familyOf(const std::string& name) {
    const std::size_t last = name.find_last_not_of("0123456789");
    const bool isNumbered = last != std::string::npos && last + 1 < name.size() && name[last] == '_';
    return isNumbered ? name.substr(0, last) : name;
}

static std::map<std::string, std::vector<std::string>> filesByName(const std::filesystem::path& designFolder) {
    std::map<std::string, std::vector<std::string>> files;
    for (const char* folder : {"sounds", "music"}) {
        std::error_code missing;
        for (const auto& file : std::filesystem::directory_iterator(designFolder / folder, missing)) {
            if (file.path().extension() != ".ogg") continue;
            const std::string name = file.path().stem();
            files[name].push_back(file.path());
            if (familyOf(name) != name) files[familyOf(name)].push_back(file.path());
        }
    }
    for (auto& [name, variants] : files)
        std::ranges::sort(variants, {}, [](const std::string& file) { return std::pair(file.size(), file); });
    return files;
}

static void addVariant(Sound& sound, const std::string& file) {
    OggVorbis_File opened;
    if (ov_fopen(file.c_str(), &opened) != 0) return LogError(file + " is no Vorbis file");
    sound.Variants.push_back({file, float(ov_time_total(&opened, -1)), ov_info(&opened, -1)->channels > 1});
    ov_clear(&opened);
}

void Sounds::Load(const std::string& designFolder) { _files = filesByName(designFolder); }

std::vector<std::string> Sounds::NamesIn(const std::string& designFolder) {
    std::vector<std::string> names;
    for (const auto& [name, files] : filesByName(designFolder)) names.push_back(name);
    return names;
}

const Sound* Sounds::Find(const SoundName& name) {
    if (name.Name.empty() || _files.empty()) return nullptr;
    const auto [known, isNew] = _sounds.try_emplace(name.Name);
    Sound& sound = known->second;
    if (isNew) {
        sound.Family = familyOf(name.Name);
        if (!_files.contains(name.Name)) LogError("there is no sound " + name.Name);
        else
            for (const std::string& file : _files.at(name.Name)) addVariant(sound, file);
    }
    return sound.Variants.empty() ? nullptr : &sound;
}

float Sounds::Seconds(const SoundName& name) {
    const Sound* sound = Find(name);
    return sound ? std::ranges::max(sound->Variants, {}, &Recording::Seconds).Seconds : 0;
}

}
