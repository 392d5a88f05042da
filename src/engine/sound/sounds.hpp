#pragma once
#include <map>
#include <vector>

#include "engine/design/asset_name.hpp"

namespace engine {

// One file of sound or music.
struct Recording {
    std::string File;
    float Seconds = 0;
    bool IsStereo = false;
};

// A sound or a piece of music. The files "bell_1" to "bell_3" are the variants of "bell", and each can also be named
// alone.
struct Sound {
    std::string Family;  // the name without the number of a variant
    std::vector<Recording> Variants;
};
using SoundName = AssetName<Sound>;

// All sounds and pieces of music in the folders "sounds" and "music" of the design data. Their names and lengths are
// known also without a speaker.
class Sounds {
public:
    void Load(const std::string& designFolder);
    static std::vector<std::string> NamesIn(const std::string& designFolder);

    const Sound* Find(const SoundName& name);  // null for an empty name
    float Seconds(const SoundName& name);      // length of the longest variant

private:
    std::map<std::string, std::vector<std::string>> _files;
    std::map<std::string, Sound> _sounds;  // those that were asked for so far
};

}
