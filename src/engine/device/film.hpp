#pragma once
#include <string>

#include "engine/core/pixels.hpp"

namespace engine {

// Saves the frames of the game in a folder. Each file is named after the number of its first frame.
class Film {
public:
    Film(std::string folder, int framesInFile);
    void Add(Pixels frame);
    void Finish();  // saves the frames that do not fill a file

private:
    std::string _folder;
    std::size_t _framesInFile;
    std::vector<Pixels> _frames;
    int _first = 1;
};

}
