#include "decoded_sound.hpp"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>

#include "engine/core/log.hpp"

namespace engine {

struct DecodedSound::Source {
    OggVorbis_File File{};
    ~Source() { ov_clear(&File); }
};

DecodedSound::DecodedSound(const std::string& file) {
    constexpr std::size_t AtOnce = FramesASecond / 2;
    const auto source = std::make_shared<Source>();
    if (ov_fopen(file.c_str(), &source->File) != 0) {
        LogError(file + " cannot be played");
        return;
    }
    _speed = float(ov_info(&source->File, -1)->rate) / FramesASecond;
    const std::size_t count = ov_pcm_total(&source->File, -1);
    _memory.reset(static_cast<Frame*>(std::calloc(count, sizeof(Frame))));
    if (_memory) _frames = {_memory.get(), count};
    decode(*source, std::min(AtOnce, _frames.size()));
    if (_frames.size() > AtOnce) _decoding = std::jthread([this, source] { decode(*source, _frames.size()); });
}

std::span<DecodedSound::Frame> DecodedSound::AllFrames() {
    if (_decoding.joinable()) _decoding.join();
    return _frames;
}

void DecodedSound::decode(Source& source, std::size_t until) {
    while (_decoded < until) {
        float** ears;
        int section;
        const long count = ov_read_float(&source.File, &ears, until - _decoded, &section);
        if (count <= 0) return;  // the file is damaged
        const int right = ov_info(&source.File, -1)->channels - 1;
        for (long i = 0; i < count; ++i) _frames[_decoded++] = {ears[0][i], ears[right][i]};
        decodedParts.fetch_add(1, std::memory_order_release);
    }
}

}
