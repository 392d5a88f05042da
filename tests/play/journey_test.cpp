#include "journey.hpp"

// ./test --journey FOLDER plays on to the end of the islands, and leaves its pictures there.
TEST(TheJourney, LeadsFromTheMeadowThroughTheFirstFightsToARewardOfTheBossTown) {
    const char* const pictures = std::getenv("JOURNEY");
    Traveller player(pictures ? pictures : "");
    player.PlayUntil("taps Claim in BossRewardsPopup", 2);
    if (pictures) player.PlayUntil("has mastered the islands", 14);
}
