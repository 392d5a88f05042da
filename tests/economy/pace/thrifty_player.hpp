/*
 * Adds shop, fights, chests and achievements to the town raising of GreedyPlayer. The base calls
 * act() in each step after it has handled the towns, and act() collects rewards first and spends
 * diamonds last. Because the same code runs again in each step, the sets, maps and counters at the
 * end of the player remember what was already taken, rated or offered. What happens is reported
 * through note() of the base, which keeps the first milestone of each text and drops repeats.
 */
#pragma once
#include <ranges>

#include "clash/matchmaking/fight_rewards.hpp"
#include "community/achievements/achievements.hpp"
#include "community/bind_achievements.hpp"
#include "economy/blueprints.hpp"
#include "economy/greedy_player.hpp"
#include "economy/level_up_bonus.hpp"
#include "economy/managers.hpp"
#include "economy/time_warps.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/config.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "military/chests/chest_rewards.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/slot_upgrades.hpp"
#include "military/services/upgrade_manager.hpp"
#include "military/test_military.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/inventory.hpp"
#include "shop/rewards.hpp"

// A kingdom with its shop, military and achievements.
class WholeKingdom : public TestMilitary {
public:
    WholeKingdom() : TestMilitary({.More = BindShippedAchievements, .From = Balance::Shipped}) {}
};

// Never pays, and takes everything that is free: gifts, daily cards, achievements, the rewards of boss towns. This
// player fights every three minutes, wins half of the fights, and spends the experience on cards. The diamonds buy each
// known offer once, the cheapest first. Bought items and won time warps are not used.
class ThriftyPlayer : public GreedyPlayer {
public:
    // The kingdom is kept by reference, here and in the base, so it must outlive the player.
    explicit ThriftyPlayer(WholeKingdom& game) : GreedyPlayer(game), _game(game) {}

    double UnspentDiamonds() const { return _game.Kingdom.HardCurrencyStock; }
    // How many level-up bonuses were offered, and how many of them pay more than a time warp for as many diamonds.
    int LevelUpBonuses = 0, WorthyLevelUpBonuses = 0;

private:
    // The order lets rewards of this step pay for cards and offers in the same step. Fights,
    // chests and cards begin once the third town is built.
    void act() override {
        takeGifts();
        claimDailyCards();
        claimAchievements();
        for (TownData* town : _game.Kingdom.GetTownDatas())
            if (town->IsBossTown()) claimBossRewards(*town);
        assembleBluePrints();
        if (_game.Town("GrasSettingTown3").IsBuilt()) {
            // Steps last 1 or 60 seconds and visits begin on multiples of 180 seconds, so no fight
            // is skipped. A visit of 12 minutes has 4 fights, at 0, 3, 6 and 9 minutes.
            if (int(_seconds) % 180 == 0) fight();
            openChests();
            raiseCards();
        }
        rateLevelUpBonus();
        buyOffers();
    }

    // Gives -1 for a town that is not built, so a comparison with >= 0 asks whether it is built.
    int levelOf(const std::string& town) const { return _game.Town(town).IsBuilt() ? *_game.Town(town).Level : -1; }

    // Looks at the first town only. A producer of level 0 is on the list but not yet built.
    bool hasBuilt(ProducerType kind) const {
        return std::ranges::any_of(_game.First.GetProducerDatas(), [&](ProducerData* producer) {
            return producer->ProducerType == kind && producer->OutputLevel > 0;
        });
    }

    // The names are the keys for TutorialsReward(), whose result is used without a check, so each
    // must be spelled as in the configuration.
    void takeGifts() {
        const std::pair<const char*, bool> gifts[] = {{"TownHallPopup", levelOf("GrasSettingTown1") >= 10},
                                                      {"BuildChruchInFirstTownPopup", hasBuilt(ProducerType::Church)},
                                                      {"BuildSixthTownPopup", levelOf("GrasSettingTown6") >= 0},
                                                      {"ReachEndOfIslandPopup", levelOf("TropicalSettingTown2") >= 0}};
        // The condition has to come before insert(), which would otherwise mark a gift as taken
        // before it is reached.
        for (const auto& [lesson, isReached] : gifts)
            if (isReached && _gifts.insert(lesson).second) _rewards.ClaimReward(*_game.Rules.TutorialsReward(lesson));
    }

    void claimDailyCards() {
        if (levelOf("GrasSettingTown1") < 10) return;
        // Tries all cards in each step; whether one can be taken now is left to Claim().
        for (const DailyBonusCard& card : _game.Get<DailyBonusService>().Cards())
            _game.Get<DailyBonusClaimService>().Claim(*card);
    }

    void claimAchievements() {
        // Takes at most one tier of each achievement per step. Further tiers follow in the next
        // steps.
        for (Achievement* first : _goals.LoadedAchievements())
            if (Achievement* const tier = _goals.LoadNext(first->id())) _goals.Claim(*tier);
    }

    // Claims each reward once per session. If the town is lower than the last reward, a new session has begun.
    void claimBossRewards(TownData& town) {
        int& claimed = _bossRewards[&town];
        const int level = town.IsBuilt() ? *town.Level : 0;
        // After 6 claimed levels, a town found at level 2 starts again from 0, and the rewards of
        // levels 1 and 2 are claimed once more.
        if (level < claimed) claimed = 0;
        const BossTownType boss = town.Template->bossTownType;
        Observable<int>& highest = _game.Get<BossTownDataRepository>().GetBossTownData(boss).HighestLevelReached;
        // The record only rises; a reset of the town does not lower it.
        if (level > highest) highest = level;
        // The counter grows inside the call, so it also moves past levels without a reward. If it
        // grew only after a claim, the loop would never leave such a level.
        while (claimed < level)
            if (const RewardConfig* reward = _game.Rules.BossTownReward(boss, ++claimed)) {
                _rewards.ClaimReward(*reward);
                note("reward of " + town.LocationID + " level " + std::to_string(claimed));
            }
    }

    void assembleBluePrints() {
        BluePrintService& service = _game.Get<BluePrintService>();
        int parts = 0, whole = 0;
        for (BluePrint* plan : service.BluePrints()) {
            parts += int(plan->UnlockedParts->size());
            // Adds 1 for a plan that is past collecting, and 0 otherwise.
            whole += plan->State != BluePrintState::Collecting;
            service.Assemble(*plan);
            if (service.Claim(*plan)) note("blueprint in use");
        }
        // Catches up one by one: if 3 parts were known and there are 5 now, parts 4 and 5 each get
        // their own milestone.
        for (; _parts < parts; ++_parts) note("blueprint part " + std::to_string(_parts + 1));
        for (; _wholePlans < whole; ++_wholePlans) note("blueprint " + std::to_string(_wholePlans + 1) + " whole");
    }

    // The first two fights are lessons and always won. After them the odd ones are won: the third
    // is, the fourth is not, the fifth is. A lost fight brings experience but neither reward nor
    // chest.
    void fight() {
        constexpr int lessons = 2;
        MilitaryData& profile = _game.Get<MilitaryData>();
        const bool isWon = ++_fights <= lessons || _fights % 2;
        if (_fights == 1) note("first fight");
        IBattleExperienceService& experience = _game.Get<IBattleExperienceService>();
        experience.AddBattleExperience(experience.CalculateExperience(isWon, 1, Achievements::LowestLeague));
        if (!isWon) return;
        profile.AttackerWins += 1;
        _rewards.ClaimReward(_game.Rules.Config().clashRewardConfig._additionalWinReward);
        // The lessons use a fixed roll of 0, so chance begins with the third fight.
        const double roll = _fights <= lessons ? 0 : _random.Next();
        const std::string chest = SFL::Clashes::ChestForRoll(roll, profile.LowestChestStreak, _game.Rules);
        // Counts how many times in a row the chest was "chest1"; any other chest sets it back to
        // 0. ChestForRoll() needs the count from before this fight, so the update comes after it.
        // It also counts a chest that finds no room below.
        profile.LowestChestStreak = chest == "chest1" ? *profile.LowestChestStreak + 1 : 0;
        if (_game.Chests.CanAddChest()) _game.Chests.AddChest(chest);
    }

    void openChests() {
        using enum SFL::Inventory::InventoryItem::State;
        InventoryService& inventory = _game.Get<InventoryService>();
        // This is a copy, so sorting leaves the inventory's own order alone, and the loop is not
        // disturbed when a chest leaves the inventory.
        std::vector<SFL::Inventory::Chest> chests = _game.Chests.Data().InventoryItems();
        std::ranges::sort(chests, {}, [](const auto& chest) { return chest->ChestId(); });
        // Hours since the day began. The last visit starts at 13 hours and is the only one to go
        // beyond that; the next one follows 12.5 hours later.
        const bool isLate = std::fmod(_seconds / 3600, 24) > 13;
        if (isLate) std::ranges::reverse(chests);  // the chests that take longest are opened over night
        for (const SFL::Inventory::Chest& chest : chests) {
            // A new chest has to be set to locked before the unlocking is tried.
            if (chest->Is(NEW)) chest->LockedState() = LOCKED;
            _game.Chests.StartUnlockChest(*chest);
            // The state is checked first, so keys are requested only for a chest that is already
            // being unlocked.
            if (chest->Is(UNLOCKING) &&
                inventory.RequestItems(InventoryItemType::Key, int(_game.Chests.KeysToUnlockChest(*chest))))
                _game.Chests.QuickUnlockChest(*chest);
            // An empty result means that the chest was not opened, so there is nothing to note.
            if (_game.Chests.RollItemsAndAddReward(chest).empty()) continue;
            note("opened " + chest->ChestId());
        }
    }

    // Unlocks new cards, and then raises the card with the lowest level in the first deck.
    void raiseCards() {
        UpgradeManager& upgrades = _game.Get<UpgradeManager>();
        for (MilitaryCardData* card : _game.Military.Cards())
            if (upgrades.RequestUnlock(card->CardID)) note("unlocked " + card->CardID);
        const auto& deck = _game.Rules.Config().unitCollectionDataConfig._attackerStartDeck;
        const auto levelOfCard = [&](const std::string& id) { return _game.Military.GetLevelByID(id); };
        // Among equals the first in the deck is taken. Only one level is raised per step.
        const std::string lowest = *std::ranges::min_element(deck, {}, levelOfCard);
        if (!upgrades.CanLevelUp(lowest) || !upgrades.UpgradeAllowed(lowest) || !upgrades.RequestLevelUp(lowest))
            return;
        // The text changes when the last of the lowest cards has risen. Levels 2, 1, 1 become 2,
        // 2, 1 and still give 1; after the next raise they give 2.
        note("all cards at level " + std::to_string(std::ranges::min(deck | std::views::transform(levelOfCard))));
    }

    void rateLevelUpBonus() {
        for (TownData* town : _game.Kingdom.GetTownDatas()) {
            int& rated = _ratedLevels[town];
            const int level = town->IsBuilt() ? *town->Level : 0;
            // A boss town that begins anew is not rated again until it passes its highest rated
            // level. If a town gains several levels in one step, say from 3 to 6, only the bonus
            // from 5 to 6 is rated.
            if (level <= rated) continue;
            rated = level;
            // The warped time that one diamond buys. If a warp of 4 hours cost 20 diamonds, this
            // would be 12 minutes, and a bonus for 10 diamonds would have to beat 2 hours of the
            // town's earnings.
            const double warp = _game.Rules.PowerUpTimeWarpTownDuration() /
                                _game.Get<InventoryService>().CostsOf(InventoryItemType::TownTimeWarp);
            const double diamonds = _game.Rules.TownLayoutDiamondsRequired(*town, level - 1, level);
            const double money = _game.Rules.TownLayoutMoneyGainedFromBonus(*town, level - 1, level);
            ++LevelUpBonuses;
            if (money > _game.Get<TimeWarpService>().CalculateCurrency(SoftCurrency::Money, *town, diamonds * warp))
                ++WorthyLevelUpBonuses;
        }
    }

    void buyOffers() {
        struct Offer {
            std::string Name;
            bool IsKnown;
            double Price;
        };
        InventoryService& shop = _game.Get<InventoryService>();
        // There may be no further group, in which case the price below is 0.
        const std::optional<SlotGroupOffer> slots = _game.Get<SlotUpgradeService>().NextGroup();
        // The first two fights are lessons, so rivals are known from the third one on.
        const bool knowsHall = levelOf("GrasSettingTown1") >= 10, fights = _fights > 0, rivals = _fights > 2;
        const Offer offers[] = {
            {"helper", knowsHall, _game.Get<WorkerManagerService>().Cost()},
            {"town time warp", knowsHall, shop.CostsOf(InventoryItemType::TownTimeWarp)},
            {"key", fights, shop.CostsOf(InventoryItemType::Key)},
            {"card of the day", knowsHall, _game.Get<DailyBonusClaimService>().Costs()},
            {"experience potion", rivals, shop.CostsOf(InventoryItemType::ExperiencePotion)},
            {"region time warp", levelOf("GrasSettingTown2") >= 0, shop.CostsOf(InventoryItemType::RegionTimeWarp)},
            {"deck slots", rivals, slots ? slots->Diamonds : 0},
            {"chest slot", rivals, double(_game.Chests.InventorySlotCosts())},
            {"boss town time", levelOf("GrasSettingTownBoss") >= 0, _game.Rules.BossTownCostsToAddTime()}};
        // An offer enters the list once, with the price of that moment. Later changes of the price
        // have no effect on it.
        for (const auto& [name, isKnown, price] : offers)
            if (isKnown && _offers.insert(name).second) {
                _wanted.emplace_back(name, price);
                note("hears of: " + name + " for " + std::to_string(int(price)));
            }
        std::ranges::sort(_wanted, {}, &std::pair<std::string, double>::second);
        // Stops at the cheapest offer that cannot be paid, so a dearer one never gets ahead of it.
        // Only the diamonds go; nothing is added to the inventory here. The list is checked first
        // because front() needs an element.
        while (!_wanted.empty() && _game.Get<HardCurrencyService>().RequestHardCurrency(_wanted.front().second)) {
            note("can pay: " + _wanted.front().first);
            _wanted.pop_front();
        }
    }

    // Hides the private member of the same name in the base and gives access to the chests and the
    // military. The two members below are initialized from it, so it must be declared before them.
    WholeKingdom& _game;
    RewardService& _rewards = _game.Get<RewardService>();
    Achievements& _goals = _game.Get<Achievements>();
    engine::RandomGenerator _random;
    std::set<std::string> _gifts, _offers;
    std::deque<std::pair<std::string, double>> _wanted;
    // A town that is not yet in a map starts at 0, which is also the level used for a town that is
    // not built.
    std::map<const TownData*, int> _bossRewards, _ratedLevels;
    int _fights = 0, _parts = 0, _wholePlans = 0;
};
