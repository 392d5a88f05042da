#include "journey.hpp"

// ./test --journey FOLDER continues until the islands are finished, and saves pictures in the folder.
TEST(TheJourney, LeadsFromTheMeadowThroughTheFirstFightsToARewardOfTheBossTown) {
    const char* const pictures = std::getenv("JOURNEY");
    Traveller player(pictures ? pictures : "");
    player.PlayUntil("taps Claim in BossRewardsPopup", 2);
    if (pictures) player.PlayUntil("has mastered the islands", 14);
}
