#include "config_check.hpp"

#include "engine/core/assign.hpp"
#include "engine/core/names.hpp"

#include <algorithm>
#include <cmath>
#include <set>

#include "config.hpp"
#include "engine/design/spelling.hpp"
#include "engine/records/files.hpp"
#include "engine/records/json.hpp"
#include "foundation/text_tools.hpp"

using engine::Json;
using engine::NameOf;

namespace {

using Names = std::vector<std::string>;

// The highest values at which formulas are tried.
constexpr int townLevels = 200, producerLevels = 500, purchases = 20, minutesOfADay = 1440, secondsOfAFight = 600;

// The game goes through fields, crystals, cards and levels one by one. A mistake in their number must not hang it.
constexpr int maxCount = 1000;

Names namesOf(const auto& map) {
    Names names;
    for (const auto& [name, value] : map) names.push_back(name);
    return names;
}

// A part of the document. It knows its path, and collects the mistakes found there.
class Place {
public:
    explicit Place(Names& mistakes) : _mistakes(&mistakes) {}

    Place operator/(std::string_view name) const {
        Place inner = *this;
        inner._path += (_path.empty() ? "" : "/") + std::string(name);
        return inner;
    }
    Place operator/(int number) const { return *this / std::to_string(number); }

    void Mistake(const std::string& text) const { _mistakes->push_back(_path.empty() ? text : _path + ": " + text); }
    bool Expect(bool holds, const std::string& otherwise) const { return holds || (Mistake(otherwise), false); }
    bool ExpectKnown(const std::string& kind, const std::string& name, const Names& known) const {
        return std::ranges::count(known, name) > 0 || (Mistake(engine::DescribeUnknown(kind, name, known)), false);
    }
    bool ExpectCount(int count, int lowest) const {
        return Expect(count >= lowest && count <= maxCount,
                      Format("{0} is not between {1} and {2}", count, lowest, maxCount));
    }
    // A number is read as an enumeration even if no value has it.
    void ExpectNamed(auto value) const { Expect(!NameOf(value).empty(), Format("there is no value {0}", int(value))); }
    void ExpectAll(const auto& map, const auto& keys) const {
        for (const auto& key : keys)
            if constexpr (std::is_enum_v<std::decay_t<decltype(key)>>)
                Expect(map.contains(key), NameOf(key) + " is missing");
            else Expect(map.contains(key), ToText(key) + " is missing");
    }

    // Checks that the formula gives finite numbers of at least `lowest` at all these levels.
    bool ExpectSound(const Expression& formula, int first, int last, double lowest = 0) const try {
        for (const auto& [from, later] : formula.overrideExpression) later.Evaluate(from);
        for (int level = first; level <= last; ++level)
            if (const double value = formula.Evaluate(level); !std::isfinite(value) || value < lowest)
                return Expect(false, Format("it gives {0} at level {1}", value, level));
        return true;
    } catch (const FormulaError& error) {
        return Expect(false, error.what());
    }

private:
    Names* _mistakes;
    std::string _path;
};

// The game ignores members that it does not know, and loses them when it writes the document again.
void checkSpelling(const Place& place, const Json& given, const Json& understood) {
    for (std::size_t i = 0; i < given.Parts.size(); ++i) {
        const auto& [name, part] = given.Parts[i];
        if (given.Kind == Json::List) {
            if (understood.Kind == Json::List) checkSpelling(place / int(i), part, understood.Parts.at(i).second);
        } else if (place.Expect(given.Find(name) == &part, name + " is there twice")) {
            if (const Json* same = understood.Find(name)) checkSpelling(place / name, part, *same);
            else place.ExpectKnown("member", name, namesOf(understood.Parts));
        }
    }
}

class Checker {
public:
    // A slip is a mistake with which the game plays all the same.
    Checker(const Config& config, const Place& root, bool tellsSlips)
        : _config(config), _root(root), _tellsSlips(tellsSlips) {}

    void CheckAll() const {
        _root.Expect(_config.configVersion.has_value(), "configVersion is missing");
        checkProducers();
        for (const auto& [type, layout] : layouts())
            checkLayout(_root / "townConfigs/_configTypeToConfig" / NameOf(type), layout);
        bool hasFirstTown = false;
        for (const auto& [id, region] : _config.kingdom.regions)
            for (const auto& [location, spot] : region.towns) {
                checkSpot(_root / "kingdom/regions" / id / "towns" / location, spot);
                hasFirstTown |= spot.template_.buildOnStart;
            }
        (_root / "kingdom/regions").Expect(hasFirstTown, "no town is there at the start");
        checkBossTowns();
        checkFights();
        checkUnits();
        checkDecks();
        checkChests();
        checkLeagues();
        checkShop();
        for (const auto& [lesson, reward] : _config.tutorialsConfig.tutorialRewards)
            checkReward(_root / "tutorialsConfig/tutorialRewards" / lesson, reward);
    }

private:
    const OrderedMap<TownLayoutType, TownLayoutConfig>& layouts() const {
        return _config.townConfigs._configTypeToConfig;
    }
    const ProducerConfig* producerOf(ProducerConfigType variant) const {
        return _config.producerConfigs._configTypeToConfig.Find(variant);
    }

    void checkProducers() const {
        for (const auto& [variant, producer] : _config.producerConfigs._configTypeToConfig) {
            const Place place = _root / "producerConfigs/_configTypeToConfig" / NameOf(variant);
            (place / "gloryOutput").ExpectSound(producer.gloryOutput, 1, producerLevels);
            (place / "moneyOutput").ExpectSound(producer.moneyOutput, 1, producerLevels);
            (place / "moneyCost").ExpectSound(producer.moneyCost, 0, producerLevels);
        }
    }

    void checkLayout(const Place& place, const TownLayoutConfig& town) const {
        const Place formulas = place / "layout";
        const LayoutConfig& layout = town.layout;
        if ((formulas / "gloryToLevel").ExpectSound(layout.gloryToLevel, 0, townLevels))
            (formulas / "gloryToLevel")
                .Expect(layout.gloryToLevel.Evaluate(townLevels) > layout.gloryToLevel.Evaluate(0),
                        "it does not grow, so the town would rise by millions of levels");
        (formulas / "moneyGained").ExpectSound(layout.moneyGained, 1, townLevels);
        (formulas / "diamondsGained").ExpectSound(layout.diamondsGained, 1, townLevels);
        (formulas / "diamondsRequiredForBonus").ExpectSound(layout.diamondsRequiredForBonus, 1, townLevels);
        (formulas / "moneyGainedFromBonus").ExpectSound(layout.moneyGainedFromBonus, 1, townLevels);
        (formulas / "experienceGainedFromBonus").ExpectSound(layout.experienceGainedFromBonus, 1, townLevels);

        bool isWhole = true;
        for (const auto& [type, variant] : town.producers) {
            const Place producer = place / "producers" / NameOf(type);
            isWhole &= producer.Expect(producerOf(variant), "producerConfigs lacks " + NameOf(variant));
            producer.Expect(int(variant) / 100 == int(type), NameOf(variant) + " belongs to another producer");
            producer.Expect(town.producerProductionFactor.contains(type), "it has no producerProductionFactor");
            producer.Expect(_config.producerUpgradeConfigs.producerUpgradeConfigs.contains(type),
                            "producerUpgradeConfigs lacks it");
        }
        if (isWhole) checkRequirements(place / "producers", town);
    }

    // Raises every producer as far as the requirements allow. Producers that stay limited require each other in a
    // circle.
    void checkRequirements(const Place& place, const TownLayoutConfig& town) const {
        constexpr int unlimited = std::numeric_limits<int>::max();
        OrderedMap<ProducerType, int> reached;
        for (const auto& [type, variant] : town.producers) reached[type] = 0;
        const auto isMet = [&](const ProducerLevelRequirementConfig& need) {
            // A producer that the town lacks requires nothing.
            return reached.ValueOr(need._producerType, unlimited) >= need._requiredLevel;
        };
        for (bool hasRisen = true; std::exchange(hasRisen, false);)
            for (const auto& [type, variant] : town.producers) {
                int limit = unlimited;
                for (const auto& [level, needs] : producerOf(variant)->_producerLevelRequirements)
                    if (level > 0 && !std::ranges::all_of(needs, isMet)) limit = std::min(limit, level - 1);
                hasRisen |= engine::Assign(reached[type], limit);
            }
        const auto held = std::ranges::find_if(reached, [](const auto& entry) { return entry.second != unlimited; });
        if (held == reached.end()) return;

        // Many producers may be limited, but only the circle that causes it is reported.
        const auto needOf = [&](ProducerType type) {
            const auto& needs = producerOf(town.producers.at(type))->_producerLevelRequirements;
            return *std::ranges::find_if_not(needs.at(reached.at(type) + 1), isMet);
        };
        ProducerType type = held->first;
        std::set<ProducerType> passed;
        while (passed.insert(type).second) type = needOf(type)._producerType;
        std::string circle = NameOf(type);
        for (passed.clear(); passed.insert(type).second; type = needOf(type)._producerType)
            circle += Format(" needs {0} {1}", NameOf(needOf(type)._producerType), needOf(type)._requiredLevel);
        place.Mistake("their requirements go in a circle: " + circle);
    }

    void checkSpot(const Place& place, const RegionTownConfig& spot) const {
        const TemplateConfig& start = spot.template_;
        const RiggedFightType fight = start.riggedEnemyFightType;
        if (start.isEnemyTown)
            (place / "template/riggedEnemyFightType")
                .Expect(_config.riggedFightsConfig.RiggedFights.contains(fight),
                        "riggedFightsConfig lacks " + NameOf(fight));

        const TownLayoutConfig* layout = layouts().Find(spot.layout);
        if (!(place / "layout").Expect(layout, "townConfigs lacks " + NameOf(spot.layout))) return;
        const auto canBegin = [&](const auto& entry) { return canBeFirst(entry.second, start.startMoney); };
        (place / "template/startMoney")
            .Expect(std::ranges::any_of(layout->producers, canBegin),
                    "it buys no producer, so the town would never earn anything");
    }

    bool canBeFirst(ProducerConfigType variant, double money) const try {
        const ProducerConfig* producer = producerOf(variant);
        return producer && producer->_producerLevelRequirements.ValueOr(1, {}).empty() &&
               std::floor(producer->moneyCost.Evaluate(0)) <= money;
    } catch (const FormulaError&) {
        return true;  // the check of the formula itself reports this
    }

    // A reward with anything that the game does not know cannot be granted.
    void checkReward(const Place& place, const RewardConfig& reward) const {
        for (const auto& [kind, amount] : reward.rewards)
            if (amount > 0) (place / "rewards").ExpectNamed(kind);
        for (const PaymentPackage package : reward.packageRewards) (place / "packageRewards").ExpectNamed(package);
    }

    // Checks a table from which rewards are drawn by their frequency.
    void checkTable(const Place& place, const auto& table) const {
        place.Expect(!table.empty(), "there is nothing to draw");
        for (std::size_t row = 0; row < table.size(); ++row) {
            (place / int(row) / "frequency").Expect(table[row].frequency >= 0, "it must not be negative");
            checkReward(place / int(row) / "reward", table[row].reward);
        }
    }

    void checkBossTowns() const {
        const auto& bosses = _config.bossTownConfigs.bossTowns;
        const Place all = _root / "bossTownConfigs/bossTowns";
        all.ExpectAll(bosses, std::vector{BossTownType::GrasSettingBoss, BossTownType::TropicsSettingBoss});
        for (const auto& [type, boss] : bosses) {
            const Place place = all / NameOf(type);
            (place / "minLevelContiniousReward").Expect(boss.minLevelContiniousReward >= 0, "it must not be negative");
            checkReward(place / "continiousReward", boss.continiousReward);
            for (const auto& [level, reward] : boss.rewards) checkReward(place / "rewards" / level, reward);
        }
    }

    void checkFights() const {
        const ClashCardHandConfigs& hand = _config.clashCardHandConfigs;
        const ClashManaConfigs& mana = _config.clashManaConfigs;
        (_root / "clashConfigs/_numberOfFields").ExpectCount(_config.clashConfigs._numberOfFields, 1);
        (_root / "clashCardHandConfigs/_startCards").ExpectCount(hand._startCards, 0);
        (_root / "clashCardHandConfigs/_maxCards").ExpectCount(hand._maxCards, 1);
        (_root / "clashManaConfigs/_maxMana").ExpectCount(mana._maxMana, 1);
        (_root / "clashManaConfigs/_amountOfManaForGraveyardDrop").ExpectCount(mana._amountOfManaForGraveyardDrop, 0);
    }

    void checkUnits() const {
        const auto& qualities = _config.unitQualityConfigs._unitQualityData;
        for (const auto& [quality, data] : qualities) {
            const Place place = _root / "unitQualityConfigs/_unitQualityData" / NameOf(quality);
            if ((place / "_maxUnitLevel").ExpectCount(data._maxUnitLevel, 1))
                (place / "_upgradeCostsExperience").ExpectSound(data._upgradeCostsExperience, 1, data._maxUnitLevel);
        }

        for (const auto& [id, unit] : _config.unitLevelDataConfig._unitLevelData) {
            const Place place = _root / "unitLevelDataConfig/_unitLevelData" / id;
            place.Expect(_config.unitCollectionDataConfig._unitCollectionData.contains(id),
                         "_unitCollectionData lacks it");
            (place / "_movementType").ExpectNamed(unit._movementType);
            (place / "_attackTypes").Expect(!unit._attackTypes.empty(), "it can hit nobody");
            for (const MovementType type : unit._attackTypes) (place / "_attackTypes").ExpectNamed(type);
            const UnitQualityData* quality = qualities.Find(unit._quality);
            if (!(place / "_quality").Expect(quality, "unitQualityConfigs lacks " + NameOf(unit._quality))) continue;
            const int levels = std::min(quality->_maxUnitLevel, maxCount);
            (place / "_upgradeCostsGold").ExpectSound(unit._upgradeCostsGold, 1, levels);
            const std::pair<const char*, const Expression&> values[] = {{"_manaCost", unit._manaCost},
                                                                        {"_maxHitpoints", unit._maxHitpoints},
                                                                        {"_movement", unit._movement},
                                                                        {"_unitDamage", unit._unitDamage},
                                                                        {"_castleDamage", unit._castleDamage},
                                                                        {"_reach", unit._reach},
                                                                        {"_attackCooldown", unit._attackCooldown},
                                                                        {"_areaOfEffect", unit._areaOfEffect}};
            for (const auto& [name, formula] : values) (place / name).ExpectSound(formula, 0, levels);
        }
    }

    void checkDecks() const {
        const Names units = namesOf(_config.unitLevelDataConfig._unitLevelData);
        const auto expectUnits = [&](const Place& place, const Names& ids) {
            for (const std::string& id : ids) place.ExpectKnown("unit", id, units);
        };
        const UnitCollectionDataConfig& collection = _config.unitCollectionDataConfig;
        const Place place = _root / "unitCollectionDataConfig";
        if (_tellsSlips) expectUnits(place / "_unitCollectionData", namesOf(collection._unitCollectionData));
        expectUnits(place / "_attackerStartDeck", collection._attackerStartDeck);
        expectUnits(place / "_defenderStartDeck", collection._defenderStartDeck);
        (place / "_attackerStartDeck")
            .Expect(collection._attackerStartDeck.size() == collection.StartSlotConfigs.size(),
                    "it needs one card for each of the StartSlotConfigs");
        (place / "_deckSlotUnlockValue").ExpectSound(collection._deckSlotUnlockValue, 1, purchases);
        const auto isNegative = [](const UnitSlotConfig& slot) { return slot.StartSlotLevel < 0; };
        (place / "StartSlotConfigs")
            .Expect(std::ranges::none_of(collection.StartSlotConfigs, isNegative), "a StartSlotLevel is negative");
        // The first price also holds for the next group of locked slots.
        const Place prices = place / "SlotUpgradeCosts";
        for (int level = 0; level < std::max(collection.MaxSlotLevel, 1); ++level)
            if (!prices.Expect(collection.SlotUpgradeCosts.contains(level), ToText(level) + " is missing")) break;
        (place / "SlotUpgradeExpCosts").ExpectAll(collection.SlotUpgradeExpCosts, std::vector{0});
        for (const auto& [level, price] : collection.SlotUpgradeCosts)
            (prices / level).ExpectSound(price, 0, purchases);
        for (const auto& [level, price] : collection.SlotUpgradeExpCosts)
            (place / "SlotUpgradeExpCosts" / level).ExpectSound(price, 0, purchases);

        for (const auto& [type, fight] : _config.riggedFightsConfig.RiggedFights) {
            const Place script = _root / "riggedFightsConfig/RiggedFights" / NameOf(type);
            expectUnits(script / "AttackerUnits", fight.AttackerUnits);
            expectUnits(script / "DefenderUnits", fight.DefenderUnits);
            expectUnits(script / "UnitLevelDefender", namesOf(fight.UnitLevelDefender));
        }
    }

    void checkChests() const {
        const ClashRewardConfig& roll = _config.clashRewardConfig;
        const Names chests = namesOf(roll._chestValues);
        const Place bounds = _root / "clashRewardConfig/_chestValues";
        bounds.ExpectAll(roll._chestValues, Names{"chest1"});
        if (_tellsSlips)
            bounds.Expect(std::ranges::is_sorted(roll._chestValues, {}, &ByChest<double>::value_type::second),
                          "they must ascend");

        const auto expectSame = [&](const Place& place, const auto& byChest) {
            place.ExpectAll(byChest, chests);
            if (!_tellsSlips) return;
            for (const auto& [id, value] : byChest) place.ExpectKnown("chest", id, chests);
        };
        const ClashChestConfig& contents = _config.clashChestConfig;
        const ClashInventoryConfig& inventory = _config.clashInventoryConfig;
        expectSame(_root / "clashRewardConfig/_chestExperienceModifier", roll._chestExperienceModifier);
        expectSame(_root / "clashChestConfig/rewards", contents.rewards);
        expectSame(_root / "clashChestConfig/numberOfRewards", contents.numberOfRewards);
        expectSame(_root / "clashChestConfig/openingTimeNormal", contents.openingTimeNormal);
        expectSame(_root / "clashChestConfig/openingTimeExciting", contents.openingTimeExciting);
        expectSame(_root / "clashChestConfig/openingTimeVeryExciting", contents.openingTimeVeryExciting);
        expectSame(_root / "clashInventoryConfig/_chestUnlockTime", inventory._chestUnlockTime);

        for (const auto& [id, count] : contents.numberOfRewards) {
            (_root / "clashChestConfig/numberOfRewards" / id).ExpectCount(count, 0);
            // One of them is the experience. The others are drawn.
            if (count > 1) checkChest(_root / "clashChestConfig/rewards" / id, contents.rewards.ValueOr(id, {}));
        }
        for (const auto& [id, factor] : roll._chestExperienceModifier)
            (_root / "clashRewardConfig/_chestExperienceModifier" / id)
                .Expect(roll._winExperienceModifier * factor * (1 - roll._fightPart) > 0,
                        "the chest would hold no experience, so opening it fails");
        (_root / "clashInventoryConfig/_numberFreeSlots").ExpectCount(inventory._numberFreeSlots, 0);
        checkReward(_root / "clashRewardConfig/_additionalWinReward", roll._additionalWinReward);
        (_root / "clashRewardConfig/_experienceOverTime").ExpectSound(roll._experienceOverTime, 0, secondsOfAFight);
        (_root / "clashInventoryConfig/_slotUnlockValue").ExpectSound(inventory._slotUnlockValue, 1, purchases);
        (_root / "clashInventoryConfig/_chestUnlockValue").ExpectSound(inventory._chestUnlockValue, 0, minutesOfADay);
    }

    void checkChest(const Place& place, const std::vector<ClashChestRewardConfig>& table) const {
        checkTable(place, table);
        const auto hasAmount = [](const ClashChestRewardConfig& row) {
            return std::ranges::any_of(row.reward.rewards, [](const auto& entry) { return entry.second > 0; });
        };
        place.Expect(std::ranges::all_of(table, hasAmount), "a row has no amount, so opening the chest can fail");
    }

    void checkLeagues() const {
        const std::initializer_list<int> all = {0, 1, 2, 3}, aboveLowest = {0, 1, 2};
        const LeagueLocalizeConfig& leagues = _config.leagueLocalizeConfig;
        (_root / "leagueLocalizeConfig/_leagueNames").ExpectAll(leagues._leagueNames, all);
        const Place bonuses = _root / "leagueRewardConfig/rewards";
        bonuses.ExpectAll(_config.leagueRewardConfig.rewards, all);
        for (const auto& [league, bonus] : _config.leagueRewardConfig.rewards) {
            (bonuses / league).ExpectAll(bonus.rewards, std::vector{RewardType::Diamonds, RewardType::Experience});
            checkReward(bonuses / league, bonus);
        }
        if (!_tellsSlips) return;
        (_root / "leagueLocalizeConfig/_leagueThresholds").ExpectAll(leagues._leagueThresholds, aboveLowest);
        (_root / "leagueLocalizeConfig/_leagueExperienceModifier").ExpectAll(leagues._leagueExperienceModifier, all);
    }

    void checkShop() const {
        const std::vector<VIPLevel>& levels = _config.vipConfig.levels;
        if ((_root / "vipConfig/levels").Expect(!levels.empty(), "there is none") && _tellsSlips)
            (_root / "vipConfig/levels")
                .Expect(levels[0].points == 0 && std::ranges::is_sorted(levels, {}, &VIPLevel::points),
                        "their points must ascend from 0");
        const double lowestPrice = _tellsSlips ? 0 : std::numeric_limits<double>::lowest();
        (_root / "managerConfig/managerUseCosts")
            .ExpectSound(_config.managerConfig.managerUseCosts, 0, purchases, lowestPrice);

        (_root / "powerUps/managerCost/costs")
            .ExpectAll(_config.powerUps.managerCost.costs, std::vector{UsageType::Maximize, UsageType::Distribute});
        using enum InventoryItemType;
        (_root / "powerUps/itemCost/costs")
            .ExpectAll(_config.powerUps.itemCost.costs,
                       std::vector{TownTimeWarp, RegionTimeWarp, ExperiencePotion, Key});

        const DailyBonusConfig& daily = _config.dailyBonusConfig;
        const std::pair<const char*, const DailyRewards&> tables[] = {
            {"smallRevealedRewards", daily.smallRevealedRewards},
            {"mediumRevealedRewards", daily.mediumRevealedRewards},
            {"mediumHiddenRewards", daily.mediumHiddenRewards},
            {"largeRewards", daily.largeRewards}};
        for (const auto& [name, table] : tables) checkTable(_root / "dailyBonusConfig" / name, table);
    }

    const Config& _config;
    const Place _root;
    const bool _tellsSlips;
};

}

Names CheckConfig(const std::string& text) try {
    const Config config = Config::FromJson(text);
    Names mistakes;
    checkSpelling(Place(mistakes), Json::Parse(text), Json::Parse(config.ToJson()));
    Checker(config, Place(mistakes), true).CheckAll();
    return mistakes;
} catch (const engine::JsonError& error) {
    return {error.what()};
}

Names CheckConfig(const Config& config) {
    Names mistakes;
    Checker(config, Place(mistakes), false).CheckAll();
    return mistakes;
}

Names CheckSpelling(const Json& given, const Json& understood) {
    Names mistakes;
    checkSpelling(Place(mistakes), given, understood);
    return mistakes;
}

Names CheckConfigFile(const std::filesystem::path& file, const FurtherConfigCheck& further) {
    const std::string text = engine::ReadFile(file);
    Names mistakes = CheckConfig(text);
    if (mistakes.empty() && further) mistakes = further(Config::FromJson(text));
    for (std::string& mistake : mistakes) mistake = file.string() + ": " + mistake;
    return mistakes;
}
