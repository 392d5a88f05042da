#include "game.hpp"

#ifdef DEVELOPMENT
TEST(ATrialFight, IsPlayedByHandPausedAndGivenUp) {
    const Scratch machine;
    Game game(machine, {"--scene", "TrialFight"});
    game.Play(R"(
        until FightStart/Call shown 60
        until FightStart/Ours text~"Ada Copperfield"
        until FightStart/Dim gone
        press Slot1
        release MiddleLane
        until Units/SmallAxeLook shown
        until Slot1/Cost text=3
        until Healthbars/Track shown 90
        key Escape
        tap FightSettings/Continue
        tap SettingsButton
        tap GiveUp
        until FightGameOver/Lost shown)");
}
#endif
