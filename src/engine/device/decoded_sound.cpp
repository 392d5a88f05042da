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

DecodedSound::DecodedSound(const std::string& file) : _source(std::make_shared<Source>()) {
    constexpr std::size_t AtOnce = FramesASecond / 2;
    if (ov_fopen(file.c_str(), &_source->File) != 0) {
        LogError(file + " cannot be played");
        return;
    }
    _speed = float(ov_info(&_source->File, -1)->rate) / FramesASecond;
    const std::size_t count = ov_pcm_total(&_source->File, -1);
    _memory.reset(static_cast<Frame*>(std::calloc(count, sizeof(Frame))));
    if (_memory) _frames = {_memory.get(), count};
    DecodeMore(_speed == 1 ? AtOnce : count);
}

void DecodedSound::DecodeMore(std::size_t frames) {
    if (_isWhole) return;
    const std::size_t until = std::min(_decoded + frames, _frames.size());
    while (_decoded < until) {
        float** ears;
        int section;
        const long count = ov_read_float(&_source->File, &ears, until - _decoded, &section);
        if (count <= 0) break;  // the file is damaged
        const int right = ov_info(&_source->File, -1)->channels - 1;
        for (long i = 0; i < count; ++i) _frames[_decoded++] = {ears[0][i], ears[right][i]};
    }
    if (_decoded < until || until == _frames.size()) {
        _source.reset();
        _isWhole = true;
    }
}

}
