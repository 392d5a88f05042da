/*
 * Checks the sound service by what reaches a listening speaker. Clips are requested between frames
 * and heard once Pass has run, with sixty frames to a second; Started keeps the history of clips,
 * and Voices holds what still sounds.
 */
#include "toolkit/sound/sound_players.hpp"
#include "toolkit_fixture.hpp"

using testing::ElementsAre;
using testing::IsEmpty;

class SoundServiceTest : public ToolkitTest {
protected:
    ISoundService& sounds = _context.Get<ISoundService>();
};

TEST_F(SoundServiceTest, AClipSoundsOnceAFrameAndANinthWaitsForRoom) {
    for (const char* clip :
         {"potion", "potion", "bomb", "cart", "dragon", "collect", "purchase", "rank_up", "card_drop", "thud_dark"})
        sounds.PlayInstancedSound({clip});
    Pass();
    // The ten requests name nine different clips, as potion comes twice. Eight can sound together,
    // so thud_dark gets no voice until cart is stopped.
    EXPECT_EQ(_speaker.Started.size(), 8);
    EXPECT_EQ(_speaker.Started.back(), "card_drop");

    sounds.StopSound({"cart"});
    sounds.PlayInstancedSound({"thud_dark"});
    Pass();
    EXPECT_EQ(_speaker.Started.back(), "thud_dark");
    EXPECT_EQ(_speaker.Voices.size(), 8);
}

TEST_F(SoundServiceTest, APlainSoundCutsOffTheLastOneAndCanBeTakenBackInItsFrame) {
    sounds.PlaySound({"potion"});
    sounds.PlaySound({"potion"});
    Pass();
    // The request for purchase ends potion even though purchase itself is withdrawn before a frame
    // passes, so nothing sounds.
    sounds.PlaySound({"purchase"});
    sounds.StopSound({"purchase"});
    Pass();
    EXPECT_THAT(_speaker.Started, ElementsAre("potion"));
    EXPECT_THAT(_speaker.Voices, IsEmpty());
}

TEST_F(SoundServiceTest, SwitchesAreKeptInTheirRecordAndEveryOneFollows) {
    Show(R"({ "name": "Switch", "Toggle": {}, "ToggleMusic": {}, "MusicPlayer": {} })");
    engine::Toggle& button = Get<engine::Toggle>("Switch");
    std::vector<bool> told;
    const auto listening = sounds.OnMusicChange.Subscribe([&](bool isOn) { told.push_back(isOn); });
    EXPECT_EQ(_speaker.Piece, "town");
    EXPECT_TRUE(button.IsChecked());

    button.SetChecked(false);
    // The button has already turned the music off, so this second call changes nothing and tells
    // no one.
    sounds.SetMusic(false);
    Pass(30);
    EXPECT_TRUE(!_switches.music && _switches.sound);
    EXPECT_EQ(_speaker.Piece, "");

    sounds.ToggleMusic();
    Pass(30);
    EXPECT_EQ(_speaker.Piece, "town");
    EXPECT_TRUE(button.IsChecked());
    EXPECT_THAT(told, ElementsAre(false, true));
}

TEST_F(SoundServiceTest, TheOvertureIsHeardOnceAndNotByWhoHasTurnedTheMusicOff) {
    constexpr auto player = R"({ "MusicPlayer": { "_overture": "title" } })";
    sounds.SetMusic(false);
    // A player shown while the music is off does not use up the overture; the next one plays it.
    Show(player);
    sounds.SetMusic(true);
    Pass(30);
    EXPECT_THAT(_speaker.Started, IsEmpty());
    Show(player);
    Pass(30);
    EXPECT_THAT(_speaker.Started, ElementsAre("title"));
    EXPECT_EQ(_speaker.MusicVolume, 0) << "the town's piece waits beneath it";
}

TEST_F(SoundServiceTest, AFadeTurnsRoundWhereItIsAndCannotWakeMusicThatIsOff) {
    sounds.PlayMusic();
    Pass(30);
    sounds.FadeOutMusic(1);
    Pass(30);
    sounds.FadeInMusic(1);
    Pass(15);
    // Full volume falls to 0.5 in half a second, and a quarter of a second upwards from there
    // gives 0.75. A fade that began again from silence would stand at 0.25.
    EXPECT_NEAR(_speaker.MusicVolume, 0.75, 0.01);

    sounds.SetMusic(false);
    sounds.FadeInMusic(0.1f);
    Pass(30);
    EXPECT_EQ(_speaker.MusicVolume, 0);
}

TEST_F(SoundServiceTest, MusicWaitsForAJingleEvenIfThatIsNotHeard) {
    sounds.PlayMusic();
    sounds.SetSound(false);
    sounds.ChangeMusicAfterSound({"chest_opening_pebbles"}, {"fight"});  // the sound lasts one second
    // The checks at frames 58 and 62 lie on either side of the clip's sixty frames.
    Pass(58);
    EXPECT_EQ(_speaker.Piece, "");
    Pass(4);
    EXPECT_EQ(_speaker.Piece, "fight");
    EXPECT_THAT(_speaker.Started, IsEmpty());
}

TEST_F(SoundServiceTest, PlayersDifferInHowOftenTheyAreHeard) {
    Show(R"({ "name": "Thing", "SoundClipPlayer": { "_clip": "collect" }, "PlaySoundOnStart": { "_clip": "potion" },
              "InstancedSoundPlayer": { "clips": "thud_dark", "playAmount": 2 } })");
    // Switched off before a frame passes, Thing has asked for collect and potion but not yet for
    // thud_dark. Switching it on repeats collect but not potion, and thud_dark comes its two
    // times.
    Find("Thing").SetActive(false);
    Pass(600);
    Find("Thing").SetActive(true);
    Pass(600);
    EXPECT_THAT(_speaker.Started, ElementsAre("collect", "potion", "collect", "thud_dark", "thud_dark"));
}
