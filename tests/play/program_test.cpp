/*
 * Starts the program as a separate process and judges it by its exit code, its log and its answers
 * to a script. The first tests check design data, both the game's own and copies with planted
 * mistakes. The later ones cover the data folder, how two runs share it, and how the program ends.
 * In these tests, 0 is a good end, 1 means that the checked data has mistakes, and 2 that the
 * program could not run.
 */
#include "program.hpp"
#include "household.hpp"

using testing::HasSubstr;
using testing::Not;

TEST(TheProgram, FindsItsOwnDesignDataSound) {
    const Scratch machine;
    Game game(machine, {"--check-data"});
    EXPECT_EQ(game.End(), 0) << game.Log();
}

// What is registered or has a name stands in the design data: see CONTRIBUTING.md.
TEST(TheProgram, HasNothingThatStandsNowhere) {
    const Scratch machine;
    Game game(machine, {"--check-data"});
    game.End();
    // This phrase is part of the message about unused things, such as "Sound spare stands
    // nowhere", which the next test provokes. The exit code is left out, as the test before covers
    // it.
    EXPECT_THAT(game.Log(), Not(HasSubstr(" stands ")));
}

TEST(TheProgram, TellsWhatNothingInItsDesignDataNames) {
    const Scratch machine;
    std::filesystem::copy("design", machine / "design", std::filesystem::copy_options::recursive);
    machine.Write("design/models/spare_cart.json", R"({ "shapes": [{ "box": 1 }] })");
    machine.Write("design/sprites/icons/spare.svg", R"(<svg width="9" height="9"/>)");
    // The number at the end counts variants: the message names the sound spare, without _1.
    machine.Write("design/sounds/spare_1.ogg", "");
    // The text exists in both languages, so that it is only unused and not also a missing
    // translation.
    for (const char* file : {"design/texts/en/spare.json", "design/texts/de/spare.json"})
        machine.Write(file, R"({ "spare.text": "Nobody reads this." })");
    // SparePopup uses SpareBox, so only the popup may be reported, although nothing else names the
    // box.
    machine.Write("design/templates/spare.json", R"([{ "name": "SpareBox" }, { "values": { "spareGap": 3 } },
        { "name": "SparePopup", "use": "SpareBox" }])");

    Game game(machine, {"--check-data", "--design", machine / "design"});
    game.End();
    for (const char* told : {"Model spare_cart", "Sprite icons/spare", "Sound spare", "TextId spare.text",
                             "Value spareGap", "Template SparePopup"})
        EXPECT_THAT(game.Log(), HasSubstr(std::string(told) + " stands nowhere"));
    EXPECT_THAT(game.Log(), Not(HasSubstr("SpareBox")));
}

// One run must report all of these, so a mistake may not stop the checks that come after it. Each
// change plants its own kind, and the list below holds a piece of the message for it.
TEST(TheProgram, TellsAllMistakesOfItsDesignDataWithTheirPlaces) {
    const Scratch machine;
    std::filesystem::copy("design", machine / "design", std::filesystem::copy_options::recursive);
    machine.Write("design/scenes/faulty.json", R"({ "name": "Faulty", "Canvas": { "SortOder": 1 }, "children": [
        { "name": "Key", "Imgae": {} }, { "name": "Coin", "Image": { "Sprite": "icons/diamnod" } },
        { "name": "Bump", "Timeline": { "OnEnd": { "#Cion": "Play" } } } ] })");
    machine.Write("design/texts/de/units.json", "{}");
    machine.Write("design/texts/en/faulty.json", R"({ "faulty.text": "Only English" })");
    machine.Write("design/sprites/icons/faulty.png", "");
    machine.Write("design/sprites/icons/faulty.svg", "<svg>\n<path");
    machine.Write("design/sprites/icons/unsized.svg", R"(<svg viewBox="0 0 96 96"/>)");
    machine.Write("design/sprites/icons/written.svg", R"(<svg width="9" height="9"><g><text>A</text></g></svg>)");
    // The copy exists already, so OwnDesign changes it in place and does not replace the faulty
    // files written above.
    OwnDesign design(machine);
    design.Change("settings/unlocks.json", "KingdomMapPopup", "KingdomMapPopop");
    design.Change("settings/conditions.json", "GrasSettingTown1", "GrasSettingTwn1");
    design.Change("settings/fight_lessons.json", R"("_unitID": "SteamAxe")", R"("_unitID": "StaemAxe")");
    // This removes the whole line of the Key reward, so the mistake is a missing entry and not a
    // misspelt one.
    design.Change("templates/shop/rewards.json", R"(.*"Type": "Key".*\n)", "");
    design.Change("server/leagues.json", "Steamhammer", "Steamhamer");
    design.Change("server/season.json", R"("_grades")", R"("_grade")");
    design.Change("server/publisher.json", R"("Premium")", R"("Premum")");
    // Only the TOML file changes, so config.json no longer agrees with it. That must be noticed.
    design.Change("config/balance.toml", "tradeFactor = 1.5", "tradeFactor = 2");
    const auto document = last_write_time(machine / "design/config/config.json");
    // This must come after the change, which sets a new time. With equal times, the check cannot
    // find the difference by age and has to compare the contents.
    last_write_time(machine / "design/config/balance.toml", document);  // as after a clone
    // The script lies beside the design folder, as it does in the project.
    std::filesystem::create_directory(machine / "scripts");
    std::filesystem::copy("scripts/make-config", machine / "scripts");

    Game game(machine, {"--check-data", "--design", machine / "design"});
    EXPECT_EQ(game.End(), 1);
    EXPECT_THAT(game.Log(), Not(HasSubstr("cannot run"))) << "it runs with some of these";
    for (const char* told : {"faulty.json: Faulty/Canvas/SortOder",
                             "is it SortOrder?",
                             "Key/Imgae",
                             "is it Image?",
                             "Coin/Image/Sprite",
                             "is it icons/diamond?",
                             "Bump/Timeline/OnEnd",
                             "is it Coin?",
                             "texts/de lacks \"faulty.text\", \"unit.",
                             "faulty.png: sprites are SVG files",
                             "faulty.svg: this SVG is broken in line 2",
                             "unsized.svg: its size is missing",
                             "written.svg: its <text>",
                             "is it KingdomMapPopup?",
                             "is it GrasSettingTown1?",
                             "is it SteamAxe?",
                             "RewardTemplates: Key has no RewardImage",
                             "leagues.json: there is no card Steamhamer",
                             "season.json: there is no member _grade",
                             "publisher.json: there is no kind of goods Premum",
                             "balance.toml: "})
        EXPECT_THAT(game.Log(), HasSubstr(told));
}

TEST(TheProgram, TellsWhyItWouldRefuseABalance) {
    const Scratch machine;
    machine.Write("faulty.json", R"({ "managerConfig": { "managerUseCosts": { "expression": "2*y" } } })");
    Game game(machine, {"--check-config", machine / "faulty.json"});
    EXPECT_EQ(game.End(), 1);
    // The column counts from 1: in 2*y, the y is the third character.
    EXPECT_THAT(game.Log(),
                HasSubstr(R"(faulty.json: managerConfig/managerUseCosts: "2*y", column 3: there is no function y)"));
}

TEST(TheProgram, KeepsTheDataOfEachServerInAFolderNamedAfterIt) {
    // Spellings of one address must lead to one folder: case, a final dot, a final slash and the
    // port 443 of https make no difference. Other ports stay, and so does 80 for http, which keeps
    // it apart from https on the same host. A colon becomes _ and a slash within the path %2f, so
    // that the name is a single folder.
    const std::pair<const char*, const char*> cases[] = {{"HTTPS://LocalHost/", "localhost"},
                                                         {"https://localhost.:443", "localhost"},
                                                         {"https://[::1]:8443", "[__1]_8443"},
                                                         {"http://127.0.0.1/stonefall/", "127.0.0.1_80%2fstonefall"}};
    for (const auto& [address, folder] : cases) {
        const Scratch machine;
        Game(machine, {"--server", address}).End();
        EXPECT_TRUE(exists(machine / "data/stonefall/servers" / folder)) << address;
    }
}

TEST(TheProgram, RunsOnlyOnceWithOneDataFolder) {
    const Scratch machine;
    Game first(machine);
    // The answer to this command shows that the first game is running, so the second one surely
    // comes later.
    first.Play("wait 0.1");
    Game second(machine);
    EXPECT_EQ(second.End(), 2);
    EXPECT_THAT(second.Log(), HasSubstr("running already"));
    first.Kill();
    // A game that was killed could not tidy up, and still it must not block the next start.
    EXPECT_EQ(Game(machine).End(), 0);
}

TEST(TheProgram, WaitsForAnEarlierOneThatStillSaves) {
    Household home;
    home.UseAnotherServer();
    Game first = home.Start();
    first.Play("until Lots shown 30");
    // The fault is set only when the town is there, so that it slows the save at the end and not
    // the start.
    home.Machine.Write("fault", "POST /savegame\nslow\n1");
    first.Signal(SIGTERM);
    // The first game has its signal but is not awaited, so it may still be saving. The second must
    // wait for it, and not end with "running already" as in the test above.
    home.Start().Play("until Lots shown 30");
}

TEST(TheProgram, TellsTheMistakesOfItsModelsToo) {
    const Scratch machine;
    std::filesystem::copy("design", machine / "design", std::filesystem::copy_options::recursive);
    machine.Write("design/models/faulty.json", R"({ "shaeps": [] })");
    Game game(machine, {"--check-data", "--design", machine / "design"});
    // Unlike the mistakes above, which end with 1, a model with an unknown member ends the program
    // with 2.
    EXPECT_EQ(game.End(), 2);
    EXPECT_THAT(game.Log(), HasSubstr("is it shapes?"));
}

TEST(TheProgram, EndsWithOneSentenceWhenItCannotRun) {
    // Each sentence must help with the next try: a misspelt option gets the likely one, a bad size
    // gets an example, and a bare port gets a full address.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--data", "/proc/nowhere"}, "cannot keep its files in /proc/nowhere"},
        {{"--sceen", "Base"}, "is it --scene?"},
        {{"--size", "0x0"}, "540x960"},
        {{"--server", "8470"}, "http://127.0.0.1:8470"},
        {{"--scene", "Nowhere"}, "Nowhere"}};
    for (const auto& [options, sentence] : cases) {
        const Scratch machine;
        Game game(machine, options);
        // This must be set before End, as these runs are meant to fail.
        game.MayCatchErrors = true;
        EXPECT_EQ(game.End(), 2);
        EXPECT_THAT(game.Log(), HasSubstr(sentence));
    }
}

TEST(TheProgram, ClosesInOrderWhenTheSystemOrCtrlCEndsIt) {
    for (const int signal : {SIGTERM, SIGINT}) {
        const Scratch machine;
        // The first line shows when the town is ready, the second keeps the game busy far longer
        // than the test, and the third must never be carried out.
        machine.Write("script", "until Lots shown 30\nwait 1e9\nwait 0\n");
        // The game is started directly, so that its answers can be read line by line. The link
        // /proc/self/exe has to be resolved first, or replacing the file name would yield
        // /proc/self/kingdom and not the neighbour of the test program.
        Program game({"env", "XDG_DATA_HOME=" + (machine / "data").string(),
                      "XDG_CONFIG_HOME=" + (machine / "settings").string(),
                      std::filesystem::canonical("/proc/self/exe").replace_filename("kingdom"), "--headless",
                      "--script", machine / "script"});
        // Without this answer, the signal might arrive during loading and not during the long
        // wait.
        ASSERT_EQ(game.ReadLine(), "ok");
        kill(game.Id(), signal);
        // The first ok belongs to the long wait, which ends early without a failure; the line
        // after it answers wait 0.
        EXPECT_EQ(game.ReadAll(), "ok\nfailed: wait 0: the game has ended\n")
            << "the wait is cut short, and nothing is obeyed after it";
    }
}
