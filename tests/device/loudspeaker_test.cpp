#include "engine/device/loudspeaker.hpp"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <thread>

using namespace engine;

// Writes the sound into a file, which is faster than playing it.
class LoudspeakerTest : public testing::Test {
protected:
    LoudspeakerTest() {
        setenv("SDL_AUDIODRIVER", "disk", true);
        setenv("SDL_DISKAUDIOFILE", _file.c_str(), true);
        setenv("SDL_DISKAUDIODELAY", "1", true);
    }
    ~LoudspeakerTest() { std::filesystem::remove(_file); }

    // The loudest values of the left and the right ear, until two more seconds have been played.
    std::array<float, 2> Peaks(std::unique_ptr<Speaker> speaker) {
        const auto enough = std::filesystem::file_size(_file) + 2 * 44100 * 2 * sizeof(float);
        while (std::filesystem::file_size(_file) < enough) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        speaker.reset();
        std::array<float, 2> peaks{}, frame;
        for (std::ifstream heard(_file); heard.read(reinterpret_cast<char*>(&frame), sizeof frame);)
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

TEST_F(LoudspeakerTest, WithoutADeviceItIsSilent) {
    setenv("SDL_AUDIODRIVER", "none at all", true);
    const auto speaker = OpenSpeaker();
    EXPECT_EQ(typeid(*speaker), typeid(Speaker));
}
