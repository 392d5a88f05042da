/*
 * Checks which sounds and music are played, how loud, from which side and at what pitch, without a
 * device. A ListeningSpeaker stands in for it and records what Mixer and Music ask of it. The
 * tests set the mixer's rules, play something, pass frames of 1/60 second and read the speaker.
 * Names and lengths come from the sounds in the folder design, so a change to those files can
 * change the results.
 */
#include "engine/design/design.hpp"
#include "engine/sound/music.hpp"
#include "engine/sound/sound_source.hpp"
#include "interface_fixture.hpp"
#include "listening_speaker.hpp"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

class SoundTest : public InterfaceTest {
protected:
    SoundTest() {
        sounds.Load("design");
        // Lets the design's Check tell misspelt sounds and suggest the right name.
        _design.Know<Sound>(Sounds::NamesIn("design"));
    }

    Container& context = _world.Root().Context();
    Sounds& sounds = context.Get<Sounds>();
    Mixer& mixer = context.Get<Mixer>();
    Music& music = context.Get<Music>();
    ListeningSpeaker& speaker = ListeningSpeaker::At(mixer);
};

TEST_F(SoundTest, LengthsAndNamesAreKnownWithoutADevice) {
    EXPECT_NEAR(sounds.Seconds({"town"}), 114.796, 0.001);
    EXPECT_NEAR(sounds.Seconds({"chest_opening_pebbles"}), 1, 0.001);
    EXPECT_EQ(sounds.Seconds({}), 0);
    _design.Add(R"({ "name": "Bell", "SoundSource": { "Sound": "ui_buton", "OffSound": "ui_button_2" } })", "test");
    // One complaint: ui_button_2 is the name of a single variant and is accepted too.
    EXPECT_THAT(_design.Check(), ElementsAre(testing::HasSubstr("is it ui_button?")));
}

TEST_F(SoundTest, VariantsComeByChanceButNeverTwiceRunningOrElseInOrder) {
    // Enough plays to meet all 4 variants: if the choice among the other three is even, one stays
    // out about once in two million runs.
    for (int i = 0; i < 40; ++i) {
        mixer.Play({"ui_button"});
        Pass(3);
    }
    EXPECT_EQ(std::set(speaker.Started.begin(), speaker.Started.end()).size(), 4);
    EXPECT_EQ(std::ranges::adjacent_find(speaker.Started), speaker.Started.end());

    speaker.Started.clear();
    for (int i = 0; i < 3; ++i) {
        // A given variant counts from 0 and stays at the last one: 0 gives _1, while 1 and 2 both
        // give _2.
        mixer.Play({"experience_lands"}, {.Variant = i});
        Pass();
    }
    EXPECT_THAT(speaker.Started, ElementsAre("experience_lands_1", "experience_lands_2", "experience_lands_2"));
}

TEST_F(SoundTest, OneSoundKeepsItsDistanceAndItsOldestVoiceMakesRoom) {
    // A frame lasts about 0.017 seconds, so 0.04 are over after 3 frames. The sound starts at
    // frames 0, 3, 6 and 9, 4 times in all; of these, 3 may sound together, so the fourth ends the
    // first.
    mixer.Rules.MinInterval = 0.04f;
    const Voice first = mixer.Play({"level_up"});
    for (int frame = 0; frame < 10; ++frame) {
        mixer.Play({"level_up"});
        Pass();
    }
    EXPECT_EQ(speaker.Started.size(), 4);
    EXPECT_EQ(speaker.Voices.size(), 3);
    EXPECT_FALSE(first.IsPlaying());
}

TEST_F(SoundTest, InACrowdLowerRanksGoFirst) {
    mixer.Rules.MaxVoices = 2;
    // The kind names hit_cloth and thereby covers its variant hit_cloth_1.
    mixer.Rules.Kinds = {{"hits", {.Sounds = {{"hit_cloth"}}, .Rank = -1}}};
    const Voice hit = mixer.Play({"hit_cloth_1"}), bomb = mixer.Play({"bomb"});
    // A sound that is not counted plays although both places are taken, and pushes nobody out.
    EXPECT_TRUE(mixer.Play({"ui_back"}, {.IsCounted = false}).IsPlaying());
    EXPECT_TRUE(hit.IsPlaying());
    EXPECT_TRUE(mixer.Play({"castle_falls"}).IsPlaying());
    EXPECT_FALSE(hit.IsPlaying());
    // Both places are now held by sounds of the same rank as this one, and an equal rank does not
    // make room.
    EXPECT_FALSE(mixer.Play({"potion"}).IsPlaying());
    EXPECT_TRUE(bomb.IsPlaying());
    Pass(60 * 3);
    EXPECT_TRUE(mixer.Play({"potion"}).IsPlaying());
}

TEST_F(SoundTest, RepeatedSoundsDifferUnlessTheyAreTuned) {
    mixer.Rules.PitchSpread = 0.03f;
    mixer.Rules.Kinds = {{"tuned", {.Sounds = {{"upgrade"}}, .IsTuned = true}}};
    for (const char* name : {"upgrade", "bomb", "upgrade", "bomb"}) {
        mixer.Play({name});
        Pass();
    }
    using testing::AllOf, testing::FloatNear, testing::Ne;
    // The first play of a sound has its plain pitch. The second bomb is varied by at most 0.03,
    // but the tuned upgrade is not.
    EXPECT_THAT(speaker.Pitches, ElementsAre(1, 1, 1, AllOf(Ne(1), FloatNear(1, 0.03f))));
}

TEST_F(SoundTest, APlacedLoopIsHeardFromWhereItIsSeenAndEndsWithItsNode) {
    mixer.Rules.MaxPan = 0.6f;
    mixer.Rules.ByWidthsOutside = {{0, 1}, {1, 0.5f}};
    Show(R"({ "name": "Cart", "Rect": { "width": 10, "height": 10 },
              "SoundSource": { "Sound": "cart", "Loops": true, "HasPlace": true, "PlaysWhenEnabled": true } })");
    // Half the screen is 540 wide: 270 gives half of MaxPan, 0.3, and the edge gives all of it.
    // 1620 is one width of 1080 beyond the edge, where the side stays at 0.6 and the volume falls
    // to 0.5.
    const std::array<float, 3> cases[] = {{0, 0, 1}, {270, 0.3f, 1}, {-540, -0.6f, 1}, {1620, 0.6f, 0.5f}};
    for (const auto& [x, side, volume] : cases) {
        RectOf("Cart").SetAnchoredPosition({x, 0});
        Pass(120);
        ASSERT_EQ(speaker.Voices.size(), 1);
        EXPECT_NEAR(speaker.Voices.begin()->second.Side, side, 1e-3) << x;
        EXPECT_NEAR(speaker.Voices.begin()->second.Volume, volume, 1e-3) << x;
    }
    Find("Cart").Destroy();
    Pass(2);
    EXPECT_THAT(speaker.Voices, IsEmpty());
}

TEST_F(SoundTest, AHiddenGameHoldsItsBreath) {
    music.Play({"town"});
    const Voice voice = mixer.Play({"potion"});
    Pass();
    context.Get<Application>().Pause(true);
    EXPECT_TRUE(speaker.Voices.begin()->second.IsPaused && speaker.IsMusicPaused);
    // Ten seconds pass while hidden, and the voice must not run out in them.
    Pass(600);
    context.Get<Application>().Pause(false);
    EXPECT_FALSE(speaker.Voices.begin()->second.IsPaused || speaker.IsMusicPaused);
    EXPECT_TRUE(voice.IsPlaying());
}

TEST_F(SoundTest, MusicFadesOverAndIsTakenUpAgainWithinAMinute) {
    mixer.Rules.Kinds = {{"home", {.Sounds = {{"town"}}, .GoesOn = true}}};
    music.Play({"town"});
    Pass(600);
    music.Play({"fight"});
    // 12 frames bring the old piece to half its volume, so it is gone after 24, or 0.4 seconds.
    // The new one starts after that.
    Pass(12);
    EXPECT_EQ(speaker.Piece, "town");
    EXPECT_NEAR(speaker.MusicVolume, 0.5, 0.01);
    Pass(38);
    EXPECT_EQ(speaker.Piece, "fight");
    EXPECT_EQ(speaker.MusicVolume, 1);

    // Town had played for 10 seconds plus 0.4 of fading, so it goes on at 10.4. Fight has no
    // GoesOn and starts at 0. After 61 seconds away, town starts at 0 again too.
    const std::tuple<const char*, int, double> visits[] = {{"town", 1, 10.4}, {"fight", 61, 0}, {"town", 1, 0}};
    for (const auto& [piece, seconds, from] : visits) {
        music.Play({piece});
        Pass(seconds * 60);
        EXPECT_NEAR(speaker.PieceFrom, from, 0.05) << piece;
    }
}

TEST_F(SoundTest, MusicStepsBackUnderGreatSounds) {
    mixer.Rules.Kinds = {{"great", {.Sounds = {{"level_up"}}, .MusicVolume = 0.5f}}};
    music.Play({"town"});
    Pass(60);
    Voice fanfare = mixer.Play({"level_up"});
    Pass(10);
    EXPECT_EQ(speaker.MusicVolume, 0.5);
    fanfare.Stop();
    // The music is down within 10 frames but returns more slowly: after 24 frames it is halfway
    // from 0.5 to 1.
    Pass(24);
    EXPECT_NEAR(speaker.MusicVolume, 0.75, 0.01);
}
