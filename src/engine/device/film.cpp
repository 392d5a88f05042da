#include "film.hpp"

#include <algorithm>
#include <filesystem>
#include <glm/common.hpp>
#include <iomanip>
#include <sstream>

#include "window.hpp"

namespace engine {

using glm::ivec2;

static ivec2 sizeOf(const Pixels& frame) { return {frame.Width, frame.Height}; }

// How many frames fit side by side and above each other. They are made smaller until all fit.
static ivec2 gridFor(ivec2& frame, int count) {
    constexpr int LargestSide = 2000;  // pixels
    const ivec2 whole = frame;
    for (int divisor = 1;; ++divisor) {
        frame = glm::max(whole / divisor, 1);
        const int columns = std::max(LargestSide / frame.x, 1), rows = (count + columns - 1) / columns;
        if (rows * frame.y <= LargestSide || frame == ivec2(1)) return {std::min(columns, count), rows};
    }
}

// In the order of reading, with a thin line between them.
static Pixels together(const std::vector<Pixels>& frames, int count) {
    ivec2 size = sizeOf(frames.front());
    const ivec2 grid = gridFor(size, count), whole = grid * size;
    Pixels sheet{whole.x, whole.y, std::vector<std::uint8_t>(std::size_t(whole.x) * whole.y * 4)};
    for (std::size_t i = 0; i < frames.size(); ++i) {
        const ivec2 place = ivec2(i % grid.x, i / grid.x) * size, inner = glm::max(size - 1, 1);
        const Pixels frame = Resized(frames[i], inner);
        for (int y = 0; y < inner.y; ++y)
            std::copy_n(&frame.Bytes[std::size_t(y) * inner.x * 4], inner.x * 4,
                        &sheet.Bytes[(std::size_t(place.y + y) * whole.x + place.x) * 4]);
    }
    return sheet;
}

Film::Film(std::string folder, int framesInFile) : _folder(std::move(folder)), _framesInFile(framesInFile) {
    std::filesystem::create_directories(_folder);
}

void Film::Add(Pixels frame) {
    if (!_frames.empty() && sizeOf(frame) != sizeOf(_frames.front())) Finish();  // the window was resized
    _frames.push_back(std::move(frame));
    if (_frames.size() == _framesInFile) Finish();
}

void Film::Finish() {
    if (_frames.empty()) return;
    std::ostringstream file;
    file << _folder << '/' << std::setfill('0') << std::setw(5) << _first << ".png";
    SavePng(_framesInFile == 1 ? _frames.front() : together(_frames, int(_framesInFile)), file.str());
    _first += int(_frames.size());
    _frames.clear();
}

}
