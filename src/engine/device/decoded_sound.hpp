#pragma once
#include <atomic>
#include <cstdlib>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string>

namespace engine {

// The samples of a Vorbis file. Its beginning is decoded at once, and the rest by the thread that plays it, while it is
// heard: a long sound as a whole takes longer than a frame.
class DecodedSound {
public:
    using Frame = glm::vec2;  // one sample for the left ear and one for the right
    static constexpr int FramesASecond = 44100;

    explicit DecodedSound(const std::string& file);  // has no frames if the file cannot be read

    std::span<Frame> Frames() { return _frames; }  // silent where they are not decoded yet
    bool IsWhole() const { return _isWhole; }      // all are decoded, so every thread may read them
    float Speed() const { return _speed; }         // above 1 if the file has more than FramesASecond

    void DecodeMore(std::size_t frames);  // only for the thread that plays the sound

private:
    struct Source;

    std::shared_ptr<Source> _source;  // until all is decoded
    // Not a vector, which would write to all of the memory at once; for a long sound that takes longer than a frame,
    // too.
    std::unique_ptr<Frame[], decltype(&std::free)> _memory{nullptr, &std::free};
    std::span<Frame> _frames;
    std::size_t _decoded = 0;
    std::atomic<bool> _isWhole = false;
    float _speed = 1;
};

}
