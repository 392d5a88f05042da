#pragma once
#include "game.hpp"
#include "own_design.hpp"

// A kingdom that cheats build, with the lessons that come after the second town.

inline void LeaveOutTheFirstLessons(OwnDesign& design) {
    design.Change("settings/tutorials.json", R"("FirstTownTutorial",[^\]]*"KingdomTutorial",)", "");
    design.Change("settings/unlocks.json", R"(\{ "TutorialFinishedCondition": \{ "_tutorialID": "KingdomMap.*\})",
                  "null");
    design.Change("settings/conditions.json", R"("TutorialFinishedCondition": \{ "_tutorialID": "OpenMapFinger" \})",
                  R"("ConditionSet": {})");
}

// Goes from the first town to the map, and builds others there.
inline void BuildTowns(Game& game, const std::vector<std::string>& towns) {
    game.Play("key 9\ntap MenuButton\nuntil Military/Lock shown\ntap Travel/Entry");
    game.Play("until Spots shown 30\nuntil LoadingScreen/Cover gone 30");
    for (const std::string& town : towns) {
        game.Play("key B\nkey B\nkey B\nwait 1\ntap " + town + "/Reachable\nwait 1");
        if (game.Ask("until BuildTownPopup shown 0") == "ok") game.Play("tap BuildTownPopup/Build\nwait 1");
        game.Play("clock 300\nwait 2\ntap " + town + "/Site\nwait 1");
    }
}
