#include "loudspeaker.hpp"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <functional>
#include <glm/common.hpp>
#include <map>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "decoded_sound.hpp"
#include "engine/core/log.hpp"

namespace engine {
namespace {

using Frame = DecodedSound::Frame;
constexpr int FramesASecond = DecodedSound::FramesASecond;
constexpr int FramesAtOnce = 1024;
constexpr float FadeSeconds = 0.015f;  // from full volume to silence; without it one hears a click at each change
constexpr int StopMilliseconds = 250;  // a stopped sound has ended then; its fade needs the next buffer

std::span<Frame> framesIn(Uint8* bytes, std::size_t count) {
    return {reinterpret_cast<Frame*>(bytes), count / sizeof(Frame)};
}

std::vector<Frame> pitched(std::span<const Frame> frames, double pitch) {
    std::vector<Frame> result;
    result.reserve(frames.size() / pitch + 1);
    for (double at = 0; at + 1 < frames.size(); at += pitch) {
        const std::size_t before = at;
        result.push_back(glm::mix(frames[before], frames[before + 1], float(at - before)));
    }
    return result;
}

// Turns the sum down at once where it would pass -1 dB, and up again within about a tenth of a second.
void limit(float& gain, std::span<Frame> frames) {
    constexpr float Ceiling = 0.891f, Recovery = 1 / (0.05f * FramesASecond);
    for (Frame& frame : frames) {
        const float peak = std::max({std::abs(frame.x), std::abs(frame.y), Ceiling});
        gain = std::min(gain + (1 - gain) * Recovery, Ceiling / peak);
        frame *= gain;
    }
}

int stepsOf(float volume) { return std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

// The volume of the music. The mixing thread moves it, so the music also fades during a frame that takes long.
class MusicVolume {
public:
    MusicVolume() { Mix_VolumeMusic(0); }

    void MoveTo(float volume) {
        _isEnding = false;
        _wanted = volume;
        if (Mix_PausedMusic()) Mix_ResumeMusic();
    }
    void FadeOutAndPause() {
        _isEnding = true;
        _wanted = 0;
    }
    bool IsSilent() const { return _heard == 0; }

    // Called by the mixing thread after each buffer, with the length of that.
    void Step(float seconds) {
        // Seconds for the whole way. MovesWithin is the time of the quickest fade in the game.
        constexpr float EndsWithin = 0.4f, MovesWithin = 0.25f;
        const float most = seconds / (_isEnding ? EndsWithin : MovesWithin), before = _heard;
        _heard = std::clamp(_wanted.load(), before - most, before + most);
        if (_heard != before) Mix_VolumeMusic(stepsOf(_heard));
        if (_isEnding && _heard == 0 && !Mix_PausedMusic()) Mix_PauseMusic();
    }

private:
    std::atomic<float> _wanted = 0, _heard = 0;
    std::atomic<bool> _isEnding = false;
};

class Loudspeaker : public Speaker {
public:
    Loudspeaker() {
        Mix_AllocateChannels(_channels.size());
        Mix_SetPostMix(&finish, this);
    }
    ~Loudspeaker() override {
        Mix_HaltChannel(-1);
        Mix_HaltMusic();
        _music.reset();
        Mix_SetPostMix(nullptr, nullptr);  // it would go on with the next device
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

private:
    struct Channel {
        int Voice = 0;
        std::vector<Frame> Pitched;
        Mix_Chunk Chunk{};
    };
    struct Piece {
        std::string File;
        double FromSecond;
    };
    template <auto Free> struct Freeing {
        void operator()(auto* thing) const { Free(thing); }
    };

    void Start(int voice, const std::string& file, float pitch, bool loops, const Level& level) override {
        DecodedSound& sound = _sounds.try_emplace(file, file).first->second;
        const int number = Mix_GroupAvailable(-1);
        if (number < 0) return;
        Mix_HaltChannel(number);  // waits until the mixing thread has left what was played there
        Channel& channel = _channels[number] = {voice, {}, {}};
        std::span<Frame> frames = sound.Frames();
        // While the mixing thread still decodes a sound, nobody else may read it, so it is heard at its own pitch.
        const float speed = sound.IsWhole() ? pitch * sound.Speed() : 1;
        if (speed != 1) frames = channel.Pitched = pitched(frames, speed);
        channel.Chunk = {0, reinterpret_cast<Uint8*>(frames.data()), Uint32(frames.size_bytes()), MIX_MAX_VOLUME};
        setLevel(number, level);
        _heard[number] = _wanted[number].load();
        _played[number] = &sound;
        Mix_RegisterEffect(number, &sumUp, nullptr, this);  // until the sound ends
        if (Mix_PlayChannel(number, &channel.Chunk, loops ? -1 : 0) < 0) Mix_UnregisterAllEffects(number);
        if (level.IsPaused) Mix_Pause(number);
    }

    void Adjust(int voice, const Level& level) override {
        const int number = channelOf(voice);
        if (number < 0) return;
        setLevel(number, level);
        if (level.IsPaused != bool(Mix_Paused(number))) (level.IsPaused ? Mix_Pause : Mix_Resume)(number);
    }

    void Stop(int voice) override {
        const int number = channelOf(voice);
        if (number < 0) return;
        _wanted[number] = Frame(0);
        if (Mix_Paused(number)) Mix_HaltChannel(number);
        else Mix_ExpireChannel(number, StopMilliseconds);
        _channels[number].Voice = 0;
    }

    void StartMusic(const std::string& file, double fromSecond) override {
        _nextPiece = {file, fromSecond};
        _musicVolume.FadeOutAndPause();
        startNextPiece();
    }

    void AdjustMusic(float volume, bool isPaused) override {
        startNextPiece();
        if (isPaused || _nextPiece) _musicVolume.FadeOutAndPause();
        else _musicVolume.MoveTo(volume);
    }

    void StopMusic() override {
        _nextPiece.reset();
        _musicVolume.FadeOutAndPause();
    }

    // It begins when the piece before it has faded out, so AdjustMusic asks in every frame.
    void startNextPiece() {
        if (!_nextPiece || !_musicVolume.IsSilent()) return;
        const auto [file, fromSecond] = *std::exchange(_nextPiece, {});
        _music.reset(Mix_LoadMUS(file.c_str()));
        if (!_music || Mix_FadeInMusicPos(_music.get(), -1, 0, fromSecond) != 0) notifyOf(file);
    }

    static void notifyOf(const std::string& file) { LogError(file + " cannot be played: " + Mix_GetError()); }

    void setLevel(int channel, const Level& level) {
        const float volume = float(stepsOf(level.Volume)) / MIX_MAX_VOLUME;
        _wanted[channel] = Frame(std::min(1.f, 1 - level.Side), std::min(1.f, 1 + level.Side)) * volume;
    }

    // Newer versions of SDL cut their own sum off at 1, before the limiter sees it. So the voices are summed up here,
    // and SDL gets silence from them.
    static void sumUp(int channel, void* bytes, int count, void* speaker) {
        Loudspeaker& self = *static_cast<Loudspeaker*>(speaker);
        const std::span<Frame> frames = framesIn(static_cast<Uint8*>(bytes), count);
        self._played[channel].load()->DecodeMore(2 * frames.size());
        constexpr float Step = 1 / (FadeSeconds * FramesASecond);
        const Frame wanted = self._wanted[channel];
        Frame volume = self._heard[channel];
        std::size_t& summed = self._summed[channel];  // a loop comes in several parts
        self._sum.resize(std::max(self._sum.size(), summed + frames.size()), Frame(0));
        for (const Frame& frame : frames) {
            volume += glm::clamp(wanted - volume, -Step, Step);
            self._sum[summed++] += frame * volume;
        }
        self._heard[channel] = volume;
        std::ranges::fill(frames, Frame(0));
    }
    // Called by the mixing thread with each buffer.
    static void finish(void* speaker, Uint8* bytes, int count) {
        Loudspeaker& self = *static_cast<Loudspeaker*>(speaker);
        const std::span<Frame> frames = framesIn(bytes, count);
        self._sum.resize(frames.size(), Frame(0));
        std::ranges::transform(frames, self._sum, frames.begin(), std::plus());
        self._sum.clear();
        self._summed.fill(0);
        limit(self._limiterGain, frames);
        self._musicVolume.Step(float(frames.size()) / FramesASecond);
    }

    int channelOf(int voice) const {
        const int number = std::ranges::find(_channels, voice, &Channel::Voice) - _channels.begin();
        return number < std::ssize(_channels) && Mix_Playing(number) ? number : -1;
    }

    std::array<Channel, 32> _channels;
    std::map<std::string, DecodedSound> _sounds;  // by their files
    // Of each channel: what it plays, and how loud each ear is to hear it, and hears it now.
    std::array<std::atomic<DecodedSound*>, 32> _played{};
    std::array<std::atomic<Frame>, 32> _wanted, _heard;
    std::unique_ptr<Mix_Music, Freeing<Mix_FreeMusic>> _music;
    std::optional<Piece> _nextPiece;
    MusicVolume _musicVolume;
    // Used by the mixing thread only.
    std::vector<Frame> _sum;                // of all voices, without the music
    std::array<std::size_t, 32> _summed{};  // how many of its frames each channel has reached
    float _limiterGain = 1;
};

// The system's sound libraries print many lines about a missing device, which would bury the one that matters.
bool openDeviceQuietly() {
    const int errors = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    const bool isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                        Mix_OpenAudioDevice(FramesASecond, AUDIO_F32SYS, 2, FramesAtOnce, nullptr, 0) == 0;
    dup2(errors, STDERR_FILENO);
    close(errors);
    close(nowhere);
    return isOpen;
}

}

std::unique_ptr<Speaker> OpenSpeaker() {
    if (openDeviceQuietly()) return std::make_unique<Loudspeaker>();
    LogWarning(std::string("there is no sound device, so the game is silent: ") + SDL_GetError());
    return std::make_unique<Speaker>();
}

}
