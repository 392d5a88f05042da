#pragma once
#include <atomic>
#include <cstdlib>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string>
#include <thread>

namespace engine {

// The samples of a Vorbis file. Its beginning is decoded at once. The rest is decoded on a thread while the sound is
// already played, because a long one takes longer than a frame.
class DecodedSound {
public:
    using Frame = glm::vec2;  // one sample for the left ear and one for the right
    static constexpr int FramesASecond = 44100;

    explicit DecodedSound(const std::string& file);  // has no frames if the file cannot be read

    std::span<Frame> Frames() { return _frames; }  // silent where they are not decoded yet
    std::span<Frame> AllFrames();                  // waits until all are decoded
    float Speed() const { return _speed; }         // above 1 if the file has more than FramesASecond

    // To be called by the thread that plays the frames, again and again, so that it sees what has been decoded.
    static void Follow() { decodedParts.load(std::memory_order_acquire); }

private:
    struct Source;
    void decode(Source& source, std::size_t until);

    static inline std::atomic<unsigned> decodedParts = 0;
    // Not a vector, which would write to all of the memory at once; for a long sound that takes longer than a frame,
    // too.
    std::unique_ptr<Frame[], decltype(&std::free)> _memory{nullptr, &std::free};
    std::span<Frame> _frames;
    std::size_t _decoded = 0;
    float _speed = 1;
    std::jthread _decoding;
};

}
