#include "engine/device/loudspeaker.hpp"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <span>
#include <thread>

using namespace engine;

// Writes the sound into a file, which is faster than playing it.
class LoudspeakerTest : public testing::Test {
protected:
    using Frame = std::array<float, 2>;

    LoudspeakerTest() {
        setenv("SDL_AUDIODRIVER", "disk", true);
        setenv("SDL_DISKAUDIOFILE", _file.c_str(), true);
        setenv("SDL_DISKAUDIODELAY", "1", true);
    }
    ~LoudspeakerTest() { std::filesystem::remove(_file); }

    // Until so much more has been played.
    void Play(double seconds) {
        const auto enough = std::filesystem::file_size(_file) + std::size_t(seconds * 44100) * sizeof(Frame);
        while (std::filesystem::file_size(_file) < enough) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }

    std::vector<Frame> Heard() {
        std::vector<Frame> frames(std::filesystem::file_size(_file) / sizeof(Frame));
        std::ifstream(_file).read(reinterpret_cast<char*>(frames.data()), frames.size() * sizeof(Frame));
        return frames;
    }

    // The loudest values of the left and the right ear, until two more seconds have been played.
    Frame Peaks(std::unique_ptr<Speaker> speaker) {
        Play(2);
        speaker.reset();
        return PeaksOf(Heard());
    }

    static Frame PeaksOf(std::span<const Frame> frames) {
        Frame peaks{};
        for (const Frame& frame : frames)
            for (const int ear : {0, 1}) peaks[ear] = std::max(peaks[ear], std::abs(frame[ear]));
        return peaks;
    }

    const std::string _file = testing::TempDir() + "heard" + std::to_string(getpid());
};

TEST_F(LoudspeakerTest, ACrowdOnTheLeftIsHeardThereAndDoesNotOverdrive) {
    auto speaker = OpenSpeaker();
    for (int voice = 1; voice <= 30; ++voice)
        speaker->Start(voice, "design/sounds/castle_falls.ogg", voice == 1 ? 1.03f : 1, false, {.Side = -0.6f});
    const auto [left, right] = Peaks(std::move(speaker));
    EXPECT_NEAR(left, 0.891, 0.001);
    EXPECT_NEAR(right, 0.891 * 0.4, 0.01);
}

TEST_F(LoudspeakerTest, MusicIsStreamedFromWhereItIsAskedForAndLoops) {
    auto speaker = OpenSpeaker();
    speaker->StartMusic("design/music/title.ogg", 6);  // the last tenth of a second of this piece is nearly silent
    speaker->AdjustMusic(1, false);
    EXPECT_THAT(Peaks(std::move(speaker)), testing::Each(testing::Gt(0.05)));
}

TEST_F(LoudspeakerTest, MusicFadesOutAlsoDuringALongFrame) {
    const std::pair<const char*, void (*)(Speaker&)> cases[] = {
        {"paused", [](Speaker& speaker) { speaker.AdjustMusic(1, true); }},
        {"stopped", [](Speaker& speaker) { speaker.StopMusic(); }},
        {"another piece", [](Speaker& speaker) { speaker.StartMusic("design/music/town.ogg", 0); }},
    };
    for (const auto& [what, end] : cases) {
        auto speaker = OpenSpeaker();
        speaker->StartMusic("design/music/fight.ogg", 20);
        speaker->AdjustMusic(1, false);
        Play(1);
        end(*speaker);
        Play(1);
        speaker.reset();

        std::vector<Frame> heard = Heard();
        while (!heard.empty() && heard.back() == Frame{}) heard.pop_back();
        const std::span<const Frame> frames(heard);
        ASSERT_GT(frames.size(), 44100) << what;
        const float before = PeaksOf(frames.last(44100).first(22050))[0], last = PeaksOf(frames.last(4410))[0];
        EXPECT_GT(before, 0.05) << what;
        EXPECT_LT(last, before / 2) << what;
    }
}

TEST_F(LoudspeakerTest, AnotherPieceBeginsAfterTheFadeAndAPauseCanEndDuringIt) {
    auto speaker = OpenSpeaker();
    speaker->StartMusic("design/music/fight.ogg", 20);
    speaker->AdjustMusic(1, false);
    Play(1);
    speaker->AdjustMusic(1, true);
    speaker->AdjustMusic(1, false);
    speaker->StartMusic("design/music/town.ogg", 20);
    for (int frame = 0; frame < 100; ++frame) {
        speaker->AdjustMusic(1, false);
        Play(0.02);
    }
    speaker.reset();
    const std::vector<Frame> heard = Heard();
    EXPECT_GT(PeaksOf(std::span(heard).last(22050))[0], 0.05);
}

TEST_F(LoudspeakerTest, ALongSoundIsHeardWholeWhileItIsStillDecoded) {
    setenv("SDL_DISKAUDIODELAY", "5", true);  // a quarter of the time that the sound lasts
    auto speaker = OpenSpeaker();
    const auto loudnessAfter = [&](int voice, float pitch) {
        speaker->Start(voice, "design/sounds/unlocked.ogg", pitch, false, {});
        Play(5);
        double sum = 0;
        for (const auto& [left, right] : Heard()) sum += left * left + right * right;
        return sum;
    };
    const double first = loudnessAfter(1, 1);
    EXPECT_GT(first, 0);
    EXPECT_NEAR(loudnessAfter(2, 1), 2 * first, first / 1000);
    EXPECT_NEAR(loudnessAfter(3, 1.25f), 2.8 * first, first / 50) << "it is shorter";
}

TEST_F(LoudspeakerTest, AStoppedSoundFadesOut) {
    auto speaker = OpenSpeaker();
    speaker->Start(1, "design/sounds/chest_opening_bells.ogg", 1, false, {});
    Play(1);
    speaker->Stop(1);
    Play(1);
    speaker.reset();

    std::vector<Frame> heard = Heard();
    while (!heard.empty() && heard.back() == Frame{}) heard.pop_back();
    const std::span<const Frame> frames(heard);
    ASSERT_GT(frames.size(), 44100);
    const float before = PeaksOf(frames.last(2000).first(1000))[0];
    EXPECT_GT(before, 0.01);
    EXPECT_LT(PeaksOf(frames.last(40))[0], before / 5);
}

TEST_F(LoudspeakerTest, WithoutADeviceItIsSilent) {
    setenv("SDL_AUDIODRIVER", "none at all", true);
    const auto speaker = OpenSpeaker();
    EXPECT_EQ(typeid(*speaker), typeid(Speaker));
}
