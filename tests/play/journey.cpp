/*
 * Plays the game on its own until a milestone is reached, knowing the game by the answers to its
 * commands. In each turn, PlayUntil calls look to refresh _targets and then offers the turn to a
 * list of goals; the first one that returns true has used it. The goals share these targets, the
 * events that note has recorded, and what was learnt about towns and buildings. Since a target is
 * a snapshot, a goal that changes the screen must look again before it searches for something new.
 */
#include "journey.hpp"

#include <iostream>
#include <regex>
#include <sstream>

#include "foundation/formatting.hpp"

using std::string;

static bool matches(const string& text, const string& pattern) {
    // Compiled patterns are kept between calls, because the same few are tried on every target in
    // every turn.
    static std::map<string, std::regex> patterns;
    const auto found = patterns.try_emplace(pattern, pattern).first;
    return std::regex_search(text, found->second);
}

Traveller::Traveller(const std::filesystem::path& pictures) : _pictures(pictures) {
    // Without a folder no pictures are taken, but takePicture still checks the texts.
    if (!_pictures.empty()) create_directories(_pictures);
    open();
}

void Traveller::PlayUntil(const string& milestone, double maxDays) {
    // The order is the priority, as any_of stops at the first goal that returns true. Loading,
    // lessons and popups come before the town and the map, and rest comes last because it lets
    // time pass only when nothing else can be done.
    const std::vector<bool (Traveller::*)()> goals{&Traveller::waitForLoadingScreen,
                                                   &Traveller::followLesson,
                                                   &Traveller::fight,
                                                   &Traveller::openChest,
                                                   &Traveller::answerPopup,
                                                   &Traveller::useScreen,
                                                   &Traveller::answerNotice,
                                                   &Traveller::raiseTown,
                                                   &Traveller::openUpTheMap,
                                                   &Traveller::chooseFromMenu,
                                                   &Traveller::enterTown,
                                                   &Traveller::openMenu,
                                                   &Traveller::rest};
    constexpr int maxTurnsWithoutProgress = 600;
    constexpr int maxIdleTurns = 10;  // a popup can appear while the player looks for something to do
    int idleTurns = 0;
    const auto giveUp = [this](const string& why) {
        takePicture("stuck");
        throw std::runtime_error(why + ", after " + testing::PrintToString(_lastTaps) + "; the screen shows " +
                                 ask("text Game"));
    };
    // A milestone must be spelled as note receives it, for example "wins a fight" or "lesson
    // SecondTownPopup".
    while (!hasDone(milestone)) {
        if (now() > maxDays * 86400) giveUp(milestone + " is not reached in time");
        // This counts all turns, also busy ones, so it catches a player who taps in circles. A new
        // note, a purchase or a rest sets it back to zero.
        if (++_turnsWithoutProgress > maxTurnsWithoutProgress) giveUp("the player makes no progress");
        look();
        if (std::ranges::any_of(goals, [this](auto goal) { return (this->*goal)(); })) {
            idleTurns = 0;
            continue;
        }
        // Ten idle turns in a row are allowed, which is about five seconds of waiting; the
        // eleventh gives up.
        if (++idleTurns > maxIdleTurns) giveUp("there is nothing to do, and nothing to wait for");
        play("wait 0.5");
    }
}

void Traveller::open() {
    const char* const locale = std::getenv("JOURNEY_LOCALE");
    // Replaces a game that was opened before. The machine stays the same, so the player goes on
    // with the stored kingdom.
    _game.emplace(_machine, std::vector<string>{}, Game::Player::New, locale ? locale : "C");
    play("until Hud shown 30\nuntil LoadingScreen/Cover gone 30");
}

bool Traveller::exists(const string& node) {
    // Asks the game instead of searching _targets, so it also finds nodes that a tap cannot reach,
    // and needs no look before it.
    const string tree = ask("tree " + node + " 0");
    return !tree.starts_with('(') && !tree.starts_with("failed");
}

// Amounts are shortened in the player's language: 1.07M and 1,07 Mio are the same.
double Traveller::reads(const string& node) {
    // The position modulo 4 gives the power of 1000, so M and Mio are both 2, and 1.07M is read as
    // 1070000. Units of two small letters continue after T: aa is 5, ab is 6 and ba is 31.
    static const std::vector<string> magnitudes{"K", "M", "B", "T", "Tsd", "Mio", "Mrd", "Bio"};
    const string text = ask("text " + node);
    std::smatch number;
    // A missing node or a text without a number counts as 0. The callers rely on this: a building
    // with the price 0 is not bought.
    if (text.starts_with("failed") || !std::regex_search(text, number, std::regex("([0-9.,]+)(?:\u00a0)?([A-Za-z]*)")))
        return 0;
    const string unit = number[2];
    const auto magnitude = std::ranges::find(magnitudes, unit);
    const int thousands = magnitude != magnitudes.end() ? int(magnitude - magnitudes.begin()) % 4 + 1
                          : unit.size() == 2            ? 5 + 26 * (unit[0] - 'a') + unit[1] - 'a'
                                                        : 0;
    string digits = number[1];
    std::ranges::replace(digits, ',', '.');
    return std::stod(digits) * std::pow(1000, thousands);
}

void Traveller::look() {
    _targets = _game->Targets();
    const string view = viewName();
    // Each view is noted and pictured only the first time. The targets above are refreshed in any
    // case.
    if (view.empty() || hasDone("sees " + view)) return;
    note("sees " + view);
    takePicture(view);
}

// Returns the name of what is in front of everything else, such as a popup or a screen.
string Traveller::viewName() const {
    // The kinds are sorted from front to back, and the first group is the name. A page or tab
    // comes before its screen, so that each tab counts as a view of its own.
    static const std::vector<std::regex> kinds{
        std::regex("(?:/|^)(WebView|Local[A-Z][a-z]+|ChestOpening|CardUnlockOverlay|MatchmakingScreen|FightEndPopup)/"),
        std::regex("/Popups/([A-Za-z]+)"),
        std::regex("/Screens/[A-Za-z]+/.*/(Military[A-Za-z]+View|[A-Za-z]+Tab_[A-Za-z]+|[A-Za-z]+Page)/"),
        std::regex("/Screens/([A-Za-z]+)/"),
        std::regex("/SideMenu/(Drawer)/"),
        std::regex("/Panels/([A-Za-z]+)/"),
        std::regex("/([A-Za-z]+TownLayout[A-Za-z0-9]+)/"),
        std::regex("/(MainRegion|Fight)/")};
    // The kinds are the outer loop, so a popup wins over a screen even if the screen's targets
    // come first in the list.
    for (const std::regex& kind : kinds)
        for (const Target& target : _targets)
            if (std::smatch found; std::regex_search(target.Path, found, kind)) return found[1];
    return "";
}

std::vector<string> Traveller::childrenOf(const string& node) {
    const string tree = ask("tree " + node + " 1");
    std::vector<string> names;
    // Takes names made of letters that stand right before a brace, and leaves out the node itself,
    // which the answer also contains.
    const std::regex name("([A-Z][A-Za-z]+) \\{");
    for (std::sregex_iterator found(tree.begin(), tree.end(), name), end; found != end; ++found)
        if ((*found)[1] != node) names.push_back((*found)[1]);
    return names;
}

std::vector<string> Traveller::spots() {
    std::vector<string> names = childrenOf("Spots");
    for (const string& name : childrenOf("IslandSpots")) names.push_back(name);
    // IslandSpots holds further spots, which were added above, and is not a place to visit itself.
    std::erase(names, "IslandSpots");
    return names;
}

const Traveller::Target* Traveller::find(const string& path) const {
    // The path is a regular expression for the end of the target's path, and starts at a whole
    // node name: Close finds Popup/Close, but not Popup/MenuClose. The pointer leads into
    // _targets, so it is valid only until the next look.
    const auto found = std::ranges::find_if(
        _targets, [&](const Target& target) { return matches(target.Path, "(/|^)(" + path + ")$"); });
    return found == _targets.end() ? nullptr : &*found;
}

void Traveller::tapAt(Target target, double wait) {
    // The last 20 taps are kept for the message of giveUp.
    _lastTaps.push_back(viewName() + ": " + target.Path);
    if (constexpr int maxTaps = 20; _lastTaps.size() > maxTaps) _lastTaps.pop_front();
    std::smatch action;
    // These notes can serve as milestones, and answerPopup uses "taps Give in WonderDonatePopup"
    // to donate only once.
    if (std::regex_search(target.Path, action, std::regex("(Claim|Assemble|Give|Unlock|Drink|Use)$")))
        note("taps " + action[1].str() + " in " + viewName());
    play("tap " + target.At + "\nwait " + std::to_string(wait));
}

bool Traveller::tap(const string& path, double wait) {
    // The result tells whether there was a target, not whether the tap had an effect.
    const Target* const target = find(path);
    if (target) tapAt(*target, wait);
    return target;
}

// Taps on a target only a few times in a visit. If its text changes, it counts as a new target. Times in the text are
// ignored.
bool Traveller::use(const string& path, int timesInAVisit, double wait) {
    for (const Target& target : _targets) {
        if (!matches(target.Path, "(/|^)(" + path + ")$")) continue;
        // Without this, a countdown such as 1:02:03 would make a new target every second, and the
        // limit would never be reached.
        const string said = std::regex_replace(target.Text, std::regex("[0-9:]+:[0-9]+"), "");
        if (_used[target.Path + said]++ >= timesInAVisit) continue;
        // Also marks the target as tried, so that useScreen does not tap it once more when it goes
        // through the rest.
        _tried.insert(target.Path);
        tapAt(target, wait);
        return true;
    }
    return false;
}

void Traveller::note(const string& what) {
    // Only the first occurrence counts as progress. Repeating something known does not keep the
    // player from giving up.
    if (!_firsts.insert(what).second) return;
    _turnsWithoutProgress = 0;
    const auto real = std::chrono::steady_clock::now() - _start;
    std::cout << TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(now())) << "  "
              << std::chrono::duration_cast<std::chrono::seconds>(real).count() << " s  " << what << std::endl;
}

void Traveller::takePicture(const string& name) {
    if (!_pictures.empty()) {
        // The number grows with the events noted so far, so the files sort in the order of the
        // journey: after 7 events the name starts with 1007.
        const string file = (_pictures / (std::to_string(1000 + _firsts.size()) + "_" + name)).string();
        // 540x960 must stay the last size, because the fixed pixels used elsewhere, such as
        // 270,200 or the window width of 540, belong to it.
        for (const string size : {"1280x720", "1920x1080", "2560x1080", "1024x768", "432x960", "540x960"})
            play("resize " + size + "\nwait 0.6\nshot " + file + "_" + size + ".png");
    }
    // Runs even without pictures. A placeholder such as {0} that was left in a text fails the
    // test, but the journey goes on.
    const string text = ask("text Game");
    EXPECT_FALSE(matches(text, "translation not found|\\{[0-9]\\}")) << name << ": " << text;
}

bool Traveller::waitForLoadingScreen() {
    // A screen without any target is treated as loading too.
    if (!_targets.empty() && !sees("LoadingScreen/Cover") && !sees("MatchmakingScreen")) return false;
    play("wait 0.5");
    return true;
}

bool Traveller::followLesson() {
    string layer, bracket, step;
    // The third word of the answer is the name of the current step. It stays empty if there is no
    // lesson.
    std::istringstream(ask("tree Tutorial")) >> layer >> bracket >> step;
    if (step.empty()) return false;
    const bool isNew = !hasDone("lesson " + step);
    if (isNew) {
        play("wait 1");
        note("lesson " + step);
        takePicture(step);
    }
    if (tap("Tutorial/.*/Collect")) return true;
    if (sees("Tutorial/Owl")) {
        play(isNew ? "wait 2\ntap 400,300\nwait 0.7" : "tap 400,300\nwait 0.7");
    } else if (sees("Tutorial/From")) {
        play("press Tutorial/From\npress Tutorial/To\nrelease Tutorial/To\nwait 0.5");
    } else if (sees("Tutorial/Hand")) {
        constexpr int windowWidth = 540;
        const string finger = ask("where Tutorial/Finger");
        // The answer is "X,Y", and stoi stops at the comma.
        const int x = std::stoi(finger);
        if (x < 0 || x >= windowWidth) play("wait 0.5");  // the finger slides in with the tab that it shows
        else tapAt({finger, "Tutorial/" + step, ""}, 0.5);
    } else {
        return false;  // a task or a hint, which do not need a tap
    }
    return true;
}

// Plays the first card that the player can pay, on a random lane.
bool Traveller::fight() {
    // The popup at the end of a fight is left to answerPopup.
    if (!sees("FightInterface") || sees("FightEndPopup")) return false;
    note("is in a fight");
    const double mana = reads("OwnMana/Number");
    const char* const lanes[]{"LeftLane", "MiddleLane", "RightLane"};
    const string lane = lanes[_random() % std::size(lanes)];
    for (const Target& card : _targets)
        if (matches(card.Path, "HandCard$") && reads(card.Path + "/Cost") <= mana) {
            play("press " + card.At + "\npress " + lane + "\nrelease " + lane);
            break;
        }
    // Also waits if no card can be paid, so that the turn takes some time.
    play("wait 1");
    return true;
}

bool Traveller::openChest() {
    if (!sees("ChestOpening")) return false;
    note("opens a chest");
    play("tap 270,200\nwait 0.7");
    return true;
}

bool Traveller::answerPopup() {
    const auto isOpen = [](const Target& target) {
        return matches(target.Path, "/Popups/|FightEndPopup|CardUnlockOverlay|WebView|(/|^)Local[A-Z]");
    };
    if (std::ranges::none_of(_targets, isOpen)) return false;
    // While Skip is there without Collect, the advertisement still runs. Skipping it would be an
    // ordinary tap, so this check must come before the answers below.
    if (find("LocalAd/.*Skip") && !find("LocalAd/.*Collect")) {
        play("wait 1");  // waits until the advertisement is over
        return true;
    }
    if (sees("FightGameOver/Won")) note("wins a fight");
    if (sees("FightGameOver/Lost")) note("loses a fight");
    const string popup = "(Popups|FightEndPopup|CardUnlockOverlay|WebView|Local[A-Z][a-z]+).*/";
    // The buttons in the first group may be refused or open the same popup again, so they get two
    // taps per visit. After that, the popup is closed by one of the answers below.
    if (use(popup + "(Agree|Watch|Keys|Upgrade|Build)", 2) || tap(popup + "(Collect|Claim|Continue|TakeChest)"))
        return true;
    if (find("KrakenRewardsPopup/.*Close") && reads("KrakenRewardsPopup/Best") >= 30) note("has mastered the islands");
    // Donates only once, because the player needs the material for towns.
    if (!hasDone("taps Give in WonderDonatePopup") && tap(popup + "Give")) return true;
    for (const char* answer : {"LeaveChest", "OK", "Stay", "Later", "NotNow", "Close", "Cancel"})
        if (tap(popup + answer)) return true;
    // No known button is left, so the player taps on the popup itself. The search cannot fail,
    // since none_of has found a match above and the targets have not changed since.
    tapAt(*std::ranges::find_if(_targets, isOpen), 0.7);
    return true;
}

// Taps on everything that can be claimed, and once on everything else that costs nothing.
bool Traveller::useScreen() {
    const auto isOpen = [](const Target& target) { return matches(target.Path, "/Screens/"); };
    if (std::ranges::none_of(_targets, isOpen)) return false;
    // Rewards come first, then the arena, and then the tiles and rows that lead to further pages.
    if (use(".*/(Claim|Collect|Assemble|Donate|Editor/Done|ChestSlot/Tile|Tiles/Chests)", 2) ||
        use("Arena/Fight", 2, 2) || use(".*/(Tiles/[A-Za-z]+|Rows/[A-Za-z]+)", 2))
        return true;
    // Left out because they cost something, or would change the account, the language or the
    // window, or lead away too early. Back is tapped only at the end.
    const string isNothingToTry =
        "Buy|Hurry|Skip|Raise|LogOut|Language|FullScreen|Platform|AccountTab_Settings|NewSlot|Back$|/Slot[0-9]";
    for (const Target& target : _targets)
        if (isOpen(target) && !matches(target.Path, isNothingToTry) && _tried.insert(target.Path).second) {
            tapAt(target, 0.8);
            return true;
        }
    return tap("TopBar/.*Back") || tap(".*/Close");
}

// Uses the side menu. In a town this leads to the map. On the map it opens each other entry.
bool Traveller::chooseFromMenu() {
    if (!find("CloseMenu")) return false;
    // Travel is taken only in a town. On the map, the pattern excludes it, and Military gets more
    // taps because it has more to offer than one visit shows.
    if ((sees("Lots") && tap("Travel/Entry", 1)) || use("Military/Entry", 4, 1) ||
        use("Entries/Rows/(?!Travel)[A-Za-z]+/Entry", 1, 1))
        return true;
    // Every entry has had its turn. On the map, openMenu now stays away until the next visit, and
    // enterTown may return to towns already seen in this one.
    _hasUsedMenu = true;
    return tap("CloseMenu");
}

bool Traveller::answerNotice() { return hasDone("lesson TownHallPopup") && use("Notifications/.*Plate", 1); }

static bool isProducer(const string& lot) { return lot != "TownHall" && lot != "Workers"; }

// Buys the level that earns its price back soonest.
bool Traveller::raiseTown() {
    if (!sees("Lots") || find("CloseMenu")) return false;
    const string town = ask("text Header/TownName");
    if (town != _town) {
        _town = town;
        // The names of the lots repeat in other towns, so prices from the last town must not
        // remain.
        _lots.clear();
        note("is in " + town);
    }
    // Must be compared before the next line updates the time. If the player left the map at 500
    // and was last here at 300, this is a new arrival; on the next turn the visit is later than
    // 500, and the stay is not restarted.
    if (_visited[_town] < _left) _arrived = now();
    _visited[_town] = now();
    constexpr double patience = 150;  // in seconds; after that the player visits another town
    constexpr double briefVisit = 20;
    constexpr int maxMisses = 3;  // a tutorial can lock a building for longer
    const double limit = exists("Tutorial/ThirdTownTask") ? briefVisit : patience;
    // Gives up the turn, so that openMenu can lead to the map.
    if (hasDone("lesson SecondTownPopup") && now() - _arrived > limit) return false;
    // At level 12 this notes levels 5 and 10, even if the player has missed the moment. Repeated
    // notes have no effect.
    for (int level = 5, reached = int(reads("Header/TownLevel")); level <= reached; level += 5)
        note(_town + " at level " + std::to_string(level));
    // First learns the price of each building in sight, one per turn, because the comparison below
    // needs them.
    for (const Target& target : std::vector(_targets)) {
        std::smatch name;
        if (!std::regex_search(target.Path, name, std::regex("Lots/([A-Za-z]+)$"))) continue;
        if (!isProducer(name[1])) continue;
        if (const Lot& lot = _lots[name[1]]; !lot.IsKnown && lot.Misses < maxMisses) return select(name[1]);
    }
    const double money = reads("Header/MoneyStock");
    const double time = now();
    string best;
    // Compares the gain per price: 6 more for 300 is better than 10 more for 1000. The price must
    // be above 0, which also keeps the division valid.
    for (const auto& [name, lot] : _lots)
        if (lot.BlockedUntil < time && lot.Misses < maxMisses && lot.Price > 0 && lot.Price <= money &&
            (best.empty() || lot.Gain / lot.Price > _lots[best].Gain / _lots[best].Price))
            best = name;
    if (best.empty())  // looks for more beyond the edge of the screen
        for (const string& name : childrenOf("Lots"))
            if (const Lot& lot = _lots[name]; isProducer(name) && !lot.IsKnown && lot.Misses < maxMisses)
                return select(name);
    if (best.empty() || !select(best)) return false;
    // A miss means that the panel did not open, so there is nothing to buy from now. The turn is
    // used all the same.
    if (_lots[best].Misses == 0) buy(best);
    return true;
}

// Opens the panel of a building. It reads the price of the next level, and how much it adds to the Money.
bool Traveller::select(const string& name) {
    const auto shows = [&](const string& panel) { return exists("Lots/" + name + "/Ring") && sees(panel); };
    if (!shows("BuiltPanel") && !shows("LotPanel") && !(bringIntoView("Lots/" + name) && tap("Lots/" + name, 0.6)))
        return false;
    Lot& lot = _lots[name];
    if (shows("BuiltPanel")) {
        lot.Price = reads("BuiltPanel/Upgrade/Costs");
        // An upgrade is worth only the difference: from 100 to 130 it gains 30. A new building,
        // below, gains its whole output.
        lot.Gain = reads("BuiltPanel/NextLevel/Money") - reads("BuiltPanel/MoneyOutput/MoneyPerTick");
    } else if (shows("LotPanel")) {
        lot.Price = reads("LotPanel/Build/Costs");
        lot.Gain = reads("LotPanel/MoneyOutput/MoneyPerTick");
    } else {
        // The tap has used the turn, although no panel has opened. After three misses in a row
        // raiseTown ignores the building.
        ++lot.Misses;
        return true;
    }
    lot.IsKnown = true;
    lot.Misses = 0;
    return true;
}

void Traveller::buy(const string& name) {
    // The panel may have opened after the last look, and tap searches only the known targets.
    look();
    const double price = _lots[name].Price;
    const bool isBuilding = !tap("BuiltPanel/.*Upgrade", 0.2) && tap("LotPanel/.*Build", 1.5);
    // Reads the price again. A changed price is the sign that the purchase has worked.
    select(name);
    if (isBuilding && sees("BuiltPanel")) note("builds the " + name + " of " + _town);
    if (_lots[name].Price == price) {
        // Nothing was bought, so the building is left alone for 20 seconds instead of being tapped
        // in every turn.
        _lots[name].BlockedUntil = now() + 20;
    } else {
        _turnsWithoutProgress = 0;
        for (auto& [other, lot] : _lots) lot.BlockedUntil = 0;
    }
}

// Drags the town or the map until the node can be tapped.
bool Traveller::bringIntoView(const string& path) {
    constexpr int maxDrags = 12, header = 130;  // pixels
    // A target at the height of the header, up to 130 pixels from the top, does not count as
    // clear, and is dragged further down.
    const auto isClear = [&] {
        const Target* const target = find(path);
        return target && std::stoi(target->At.substr(target->At.find(',') + 1)) > header;
    };
    waitForTheCamera(path);
    for (int drags = 0; drags < maxDrags && !isClear(); ++drags) {
        double x = 0, y = 0;
        char comma = 0;
        if (!(std::istringstream(ask("where " + path)) >> x >> comma >> y)) return false;
        // Aims at the point 270,420, by at most 200 pixels per drag in each direction. A node at
        // 600,100 gives -200 and 200, and the next round corrects the rest.
        const double right = std::clamp(270 - x, -200., 200.), down = std::clamp(420 - y, -200., 200.);
        play("drag 270,450 " + std::to_string(right) + " " + std::to_string(down));
        waitForTheCamera(path);
    }
    // After the last drag, a target near the header is accepted too. The targets are fresh, so the
    // caller can tap at once.
    return find(path);
}

// The camera moves for a second to a building that was selected. A tap before that could hit another building.
void Traveller::waitForTheCamera(const string& path) {
    constexpr int maxLooks = 30;
    string before;
    for (int looks = 0; looks < maxLooks; ++looks) {
        const string place = ask("where " + path);
        // Two equal answers in a row mean that the node stands still. After 30 looks, about three
        // seconds, the player goes on anyway.
        if (place == before) break;
        before = place;
        play("wait 0.1");
    }
    look();
}

bool Traveller::openUpTheMap() {
    if (!sees("Spots") || find("CloseMenu")) return false;
    for (const string& spot : spots()) {
        if (exists(spot + "/Finish") && bringIntoView(spot + "/Site")) {
            tap(spot + "/Site", 2);
            note("has built " + spot);
            return true;
        }
        if (exists(spot + "/Reachable/Green") && bringIntoView(spot + "/Reachable")) {
            tap(spot + "/Reachable", 1);
            // The popup has just opened, so its button is not yet among the targets.
            look();
            tap("BuildTownPopup/.*Build", 1.5);
            if (sees(spot + "/Site")) note("founds " + spot);
            return true;
        }
        // Counts the attempt before the spot is brought into view, so a spot that cannot be
        // reached is also given up after two attempts in a visit.
        if (hasDone("lesson RivalsPopup") && exists(spot + "/InReach") && _used["attack on " + spot]++ < 2 &&
            bringIntoView(spot + "/Enemy")) {
            note("attacks " + spot);
            return tap(spot + "/Enemy", 2);
        }
    }
    return false;
}

bool Traveller::openMenu() {
    // In a town the menu is the way to the map, so it may be opened again there.
    if (!hasDone("lesson OpenMapFinger") || find("CloseMenu") || (_hasUsedMenu && !sees("Lots"))) return false;
    return tap("MenuButton", 0.7);
}

bool Traveller::enterTown() {
    string next;
    double lastVisit = now();
    for (const string& spot : spots()) {
        const string label = ask("tree " + spot + "/Built/Name 0");
        std::smatch town;
        if (!std::regex_match(label, town, std::regex("Name \"(.*)\""))) continue;  // this town is not built
        // Keyed by the name shown to the player, as in raiseTown, and not by the spot. A town that
        // was never entered has the time 0 and comes first.
        const double visit = _visited[town[1]];
        if (visit >= lastVisit) continue;
        next = spot;
        lastVisit = visit;
    }
    // Until the menu has been used, each town is entered once per visit. Later, a town is due if
    // the last stay is over 60 seconds ago and the visit has time left.
    const bool isDue = _hasUsedMenu ? now() - lastVisit > 60 && hasTime() : lastVisit < _visitBegan;
    if (next.empty() || !isDue || !bringIntoView(next + "/Built")) return false;
    // raiseTown compares this with the last visit to recognise a new arrival.
    _left = now();
    return tap(next + "/Built", 1);
}

// Waits for Money, or for a town that is being built.
bool Traveller::rest() {
    // A known price means that saving can help. Otherwise the turn stays unused, and PlayUntil
    // counts it as idle.
    const bool isSaving = std::ranges::any_of(_lots, [](const auto& lot) { return lot.second.Price > 0; });
    if (!isSaving && !exists("Spots/Countdown")) return false;
    // Waiting on purpose is not a lack of progress. The limit of days still ends a journey that
    // only waits.
    _turnsWithoutProgress = 0;
    if (hasTime()) play("wait 3");
    else leaveAndComeBack();
    return true;
}

// The player comes back five times a day. In between, the game is either closed or minimised.
void Traveller::leaveAndComeBack() {
    constexpr double hours[]{1.5, 4, 7, 10, 13};
    // The integer division gives the day: for _visits = 7 it is day 1 and the third hour, so 24 +
    // 7 = 31 hours, or 111600 seconds. If that time has nearly come or is past, the clock still
    // moves by 60 seconds.
    const double next = (_visits / std::size(hours) * 24 + hours[_visits % std::size(hours)]) * 3600;
    const string clock = "clock " + std::to_string(std::max(60., next - now()));
    if (++_visits % 2) {
        // Keeps the time reached so far, and must be read before the game is closed.
        _before = now();
        EXPECT_LE(_game->End(), 1) << _game->Log();  // 1: a command has looked for a node that was not there
        open();
        play(clock);
    } else {
        play("minimise\n" + clock + "\nrestore");
    }
    // Starts a new visit: limited taps are allowed again, and each town and the menu are due once
    // more.
    _visitBegan = now();
    _used.clear();
    _hasUsedMenu = false;
    _turnsWithoutProgress = 0;
    std::cout << "visit " << _visits << std::endl;
}
