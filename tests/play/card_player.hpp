#pragma once
#include <array>
#include <regex>

#include "game.hpp"

// Plays a fight by tapping and dragging, without cheats. It plays its most expensive card on the lane where the enemy
// is strongest. If no lane is in danger, it saves some mana, and then attacks where it is ahead.
class CardPlayer {
public:
    explicit CardPlayer(Game& game) : _game(game) {}

    // Plays from the start of a fight until its result page is open. Returns whether the fight was won.
    bool PlayFight() {
        _game.Play("until FightStart/Call shown 60\nuntil FightStart/Call gone\nwait 0.5");
        return PlayOn();
    }
    // Does the same as PlayFight, but starts in the middle of a fight.
    bool PlayOn() {
        constexpr int maxTurns = 1200;
        for (int turn = 0; turn < maxTurns && !sees("FightEndPopup"); ++turn) {
            PlayTurn();
            _game.Play("wait 0.4");
        }
        _game.Play("until FightEndPopup/Continue shown 60");
        return sees("FightEndPopup/Won");
    }
    // Leaves the result page and returns to the town or the map. It takes the chest if there is room for it.
    void Leave() {
        const bool hasWon = sees("FightEndPopup/Won");
        _game.Play("until FightEndPopup/Continue shown 60\ntap FightEndPopup/Continue\nwait 0.7");
        if (hasWon && sees("TakeChest")) _game.Play("tap TakeChest");
        else if (hasWon && sees("LeaveChest")) _game.Play("tap LeaveChest");
        _game.Play("until FightInterface gone 30\nuntil LoadingScreen/Cover gone 30");
    }

    void PlayTurn() {
        const int mana = number("OwnMana");
        int best = 0;
        int bestCost = 0;
        int cards = 0;
        for (int slot = 1; slot <= 5; ++slot) {
            const int cost = number("Slot" + std::to_string(slot) + "/Cost");
            cards += cost > 0;
            if (cost <= mana && cost > bestCost) {
                best = slot;
                bestCost = cost;
            }
        }
        const Lanes lanes = look();
        const auto danger = std::ranges::max_element(lanes, {}, &Lane::Danger);
        const auto lead = std::ranges::max_element(lanes, {}, &Lane::Lead);
        const bool isAttacked = danger->Danger() > 0;
        constexpr int wealth = 4;  // with so much mana it also plays a card if there is no danger
        if (best && (isAttacked || mana >= wealth)) play(best, isAttacked ? danger->Name : lead->Name);
        else if (cards < 3 && mana > wealth) _game.Ask("tap NextCard");
    }

private:
    struct Lane {
        const char* Name;
        double Enemies = 0;  // number of enemy units; the closer to the camp, the more they count
        double Own = 0;
        double Danger() const { return Enemies - Own; }
        double Lead() const { return Own - Enemies; }
    };
    using Lanes = std::array<Lane, 3>;

    bool sees(const std::string& node) { return _game.Ask("until " + node + " shown 0") == "ok"; }
    int number(const std::string& node) {
        const std::string text = _game.Ask("text " + node);
        return text.starts_with("failed") ? 0 : std::atoi(text.c_str());
    }
    void play(int slot, const std::string& lane) {
        _game.Play("press Slot" + std::to_string(slot) + "\npress " + lane + "\nrelease " + lane);
    }

    // Counts the units on each lane, by their positions on the screen.
    Lanes look() {
        Lanes lanes{{{"LeftLane"}, {"MiddleLane"}, {"RightLane"}}};
        constexpr double middle = 270;
        constexpr double halfLane = 62;
        const std::string units = _game.Ask("tree Units 1");
        const std::regex look("(Enemy)?([A-Z][A-Za-z]+Look)\\b");
        std::map<std::string, int> seen;
        for (std::sregex_iterator unit(units.begin(), units.end(), look), end; unit != end; ++unit) {
            const std::string name = unit->str();
            const std::string place = _game.Ask("where Units/" + name + "[" + std::to_string(seen[name]++) + "]");
            int x = 0;
            int y = 0;
            if (std::sscanf(place.c_str(), "%d,%d", &x, &y) != 2) continue;
            Lane& lane = lanes[x < middle - halfLane ? 0 : x > middle + halfLane ? 2 : 1];
            if ((*unit)[1].matched) lane.Enemies += 0.6 + y / 960.0;
            else lane.Own += 1;
        }
        return lanes;
    }

    Game& _game;
};
