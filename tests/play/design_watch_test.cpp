/*
 * Changes design files while a game runs and checks that good changes reach the screen and a
 * mistake does not. The game answers in two places: its log tells when the changed data were taken
 * or refused, and the scripts then look at the popup. Each change must therefore be awaited in the
 * log before the next script.
 */
#include <thread>

#include "household.hpp"

using testing::HasSubstr;

// A new model is built beside the running game, in real time.
static void waitFor(const std::string& sentence, Game& game) {
    // Two clocks are at work: the script moves the game's time, and the short sleep gives the
    // builder real time. The limit is 3 minutes of real time.
    const auto giveUp = std::chrono::steady_clock::now() + std::chrono::minutes(3);
    while (game.Log().find(sentence) == std::string::npos && std::chrono::steady_clock::now() < giveUp) {
        game.Play("wait 1");
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    EXPECT_THAT(game.Log(), HasSubstr(sentence));
}

TEST(ChangedDesignData, ShowInTheRunningGameUnlessTheyHaveMistakes) {
    Household home;
    home.UseOwnDesign();
    home.Options = {"--verbose"};
    Game game = home.Start();
    game.Play("until Lots shown 30");

    home.Design.Add("models/pumpkin.json", R"({ "shapes": [{ "ball": 0.5, "c": "orange" }] })");
    home.Design.Add("sprites/icons/pumpkin.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96"/>)");
    // The swap file that an editor leaves must not spoil the reading.
    home.Design.Add("sprites/icons/.pumpkin.svg.swp", "an editor's own file");
    home.Design.Add("texts/en/pumpkin.json", R"({ "pumpkin.name": "Pumpkin" })");
    home.Design.Add("texts/de/pumpkin.json", R"({ "pumpkin.name": "Kürbis" })");
    home.Design.Change("texts/en/shell.json", R"("exit.title": "[^"]*")", R"("exit.title": "Going?")");
    home.Design.Change("templates/shell/popups.json",
                       R"("#Close": \{ "Button": \{ "DipSeconds": 0 \} \},\s*"children": \[)",
                       R"($& { "name": "Pumpkin", "use": "Words", "text": "pumpkin.name" },
                           { "use": "ModelIcon", "model": "pumpkin" }, { "use": "Icon", "icon": "icons/pumpkin" },)");
    waitFor("were read again", game);
    game.Play("key Escape\nuntil ExitGamePopup/Title text=Going? 5\nuntil Pumpkin text=Pumpkin 5\ntap Stay");

    home.Design.Add("templates/shell/popups.json", R"({ "name": "ExitGamePopup", "use": "Popop" })");
    waitFor("is it Popup?", game);
    waitFor("goes on with the design data that it had", game);
    // The popup still has the words from the first change, so the refused one left nothing behind.
    game.Play("until ExitGamePopup gone 5\nkey Escape\nuntil Pumpkin text=Pumpkin 5");
}
