/*
 * Compares the player's progress with the stored achievements and reports it. Each achievement is
 * an id with a getter for its current value. The method add turns the pair into a callback, puts
 * it into _fullCheck and returns it, so that the caller can also tie it to a message or an
 * observable. Whatever triggers it, the work ends in check, which reads the value anew and needs
 * nothing from the message.
 */
#include "achievement_checker.hpp"

#include "economy/kingdom_data.hpp"
#include "economy/producers.hpp"
#include "economy/town_building.hpp"
#include "foundation/config/unit_sections.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "online_achievements.hpp"

engine::Callback<> AchievementChecker::add(const std::string& id, Getter value) {
    // The id and the getter are held by value, because the callback outlives this call.
    const engine::Callback<> checkThis = [this, id, value = std::move(value)] { check(id, value); };
    _fullCheck.Add(checkThis);
    return checkThis;
}

template <class Number> void AchievementChecker::follow(const std::string& id, const Number& value) {
    // The getter keeps a reference to the observable, which therefore has to live as long as the
    // checks.
    Keep(value.Subscribe(add(id, [&value] { return *value; })));
}

void AchievementChecker::Initialize() {
    addKingdomChecks();
    addMilitaryChecks();
    follow(Achievements::ACHIEVEMENT_GRAS_BOSS_LEVEL,
           _bossTowns.GetBossTownData(BossTownType::GrasSettingBoss).HighestLevelReached);
    follow(Achievements::ACHIEVEMENT_TROPICS_BOSS_LEVEL,
           _bossTowns.GetBossTownData(BossTownType::TropicsSettingBoss).HighestLevelReached);
    Keep(_online.OnLoaded.Subscribe([this] { _fullCheck(); }));
    // This runs after all checks have been added, and catches progress made before the
    // subscriptions existed. The subscription above repeats it once the online achievements have
    // loaded.
    _fullCheck();
}

void AchievementChecker::addKingdomChecks() {
    const auto on = [this](auto event, engine::Callback<> checkOne) {
        Keep(_messages.Subscribe(event, [checkOne](const auto&) { checkOne(); }));
    };
    on(ProducerEvents::ProducerOutputLevelChange,
       add(Achievements::ACHIEVEMENT_BUILD_BUILDINGS, [this] { return _producers.ProducersBuilt(); }));
    // The returned callback is not subscribed to anything, so taps are reported by full checks and
    // not one by one.
    add(Achievements::ACHIEVEMENT_TAPS_ON_TAP_BUTTON, [this] { return _kingdom.TapButtonTapped; });
    // The message TownFinishedBuilding is not used here, because the town does not count until the player has opened
    // it.
    const auto checkTowns =
        add(Achievements::ACHIEVEMENT_BUILD_TOWNS, [this] { return _towns.CurrentNumberOfBuiltTowns(); });
    // All towns share one callback, since it counts the built towns anew whichever of them has
    // changed.
    for (const TownData* town : _kingdom.GetTownDatas()) Keep(town->TownBuildData.Built.Subscribe(checkTowns));
    on(TownEvents::TownLevelChanged,
       add(Achievements::ACHIEVEMENT_LEVEL_OF_TOWN, [this] { return _towns.CurrentMaxLevelOfTowns(); }));
    on(ProducerEvents::ProducerOutputLevelChange, add(Achievements::ACHIEVEMENT_PRODUCER_OUTPUT_LEVEL,
                                                      [this] { return _producers.CurrentMaxProducerOutputLevel(); }));
    follow(Achievements::ACHIEVEMENT_ACTION_EVENTS, _kingdom.ActionEventsPlayed);
    on(TownEvents::CurrencyEarned,
       add(Achievements::ACHIEVEMENT_EARNED_MONEY, [this] { return _towns.TotalMoneyEarned(); }));
    follow(Achievements::ACHIEVEMENT_KINGDOM_LEVEL, _kingdom.Level);
}

void AchievementChecker::addMilitaryChecks() {
    follow(Achievements::ACHIEVEMENT_FAST_WINS, _profile.WinsWithoutDamage);
    follow(Achievements::ACHIEVEMENT_ATTACKER_WINS, _profile.AttackerWins);
    follow(Achievements::ACHIEVEMENT_DEFENDER_WINS, _profile.DefenderWins);
    Keep(_messages.Subscribe(MilitaryEvents::UNIT_UPGRADED,
                             add(Achievements::ACHIEVEMENT_UNITS_AT_MAXLEVEL, [this] { return unitsAtMaxLevel(); })));
    const Observable<int>& league = _profile.LeagueData.CurrentPlayerLeague;
    // A better league has a lower number, while progress has to rise, hence the subtraction. If
    // LowestLeague were 10, league 3 would give 7 and league 2 would give 8.
    Keep(league.Subscribe(
        add(Achievements::ACHIEVEMENT_BEST_LEAGUE, [&league] { return Achievements::LowestLeague - *league; })));
}

void AchievementChecker::check(const std::string& id, const Getter& value) {
    const double stored = _achievements.ProgressOf(id);
    // A negative stored progress ends the check before the getter runs, and nothing is reported.
    if (stored < 0) return;
    const double current = value();
    // The stored progress only grows, whereas the online report is sent every time. With 5 stored
    // and 7 reached both are told; with 7 stored and 7 reached only the online side is, which lets
    // it catch up.
    if (stored < current) _achievements.Report(id, current);
    _online.Report(id, current);
}

int AchievementChecker::unitsAtMaxLevel() const {
    return int(std::ranges::count_if(_military.Cards(), [this](const MilitaryCardData* card) {
        // Level counts from zero: with a maximum of 10 for the card's quality, a card at Level 9
        // is complete.
        return *card->Level + 1 == _config.GetMaxUnitLevel(_config.GetUnitLevelData(card->CardID)._quality);
    }));
}
