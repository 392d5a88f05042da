/*
 * Draws a chest's contents, pays them out and chooses how long the opening lasts. Roll builds one
 * list of rewards from the fixed rows, then random rows, then experience. Each row passes through
 * add, which asks the spare reward service what is due, given the rewards already listed. Grant
 * and GetOpeningTime work on such a list, so it carries the result from step to step.
 */
#include "chest_rewards.hpp"

#include "experience_bonus.hpp"
#include "foundation/config/chest_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/text_tools.hpp"
#include "shop/rewards.hpp"
#include "shop/spare_rewards.hpp"

namespace SFL::Inventory {

// With weights 10 and 30, rolls 0 to 10 give the first row and 11 to 40 the second. An empty table
// throws. The result refers into the table, which must outlive it.
const ClashChestRewardConfig& ChooseReward(const std::vector<ClashChestRewardConfig>& table, int roll) {
    int total = 0;
    for (const ClashChestRewardConfig& row : table) {
        total += row.frequency;
        if (total >= roll) return row;
    }
    throw std::runtime_error("a chest's table of rewards has no matching element");
}

ChestRewardService::ChestRewardService(const ConfigService& config, RewardService& rewards,
                                       const SpareRewardService& spares,
                                       const ExperienceBonus::IExperienceBonusService& bonus)
    : _config(config), _rewards(rewards), _spares(spares), _bonus(bonus) {}

static RewardConfig::Amounts amountsOf(const std::vector<ChestOpeningReward>& rewards) {
    RewardConfig::Amounts amounts;
    for (const ChestOpeningReward& reward : rewards) amounts[reward.Kind] += reward.Value;
    return amounts;
}

std::vector<ChestOpeningReward> ChestRewardService::Roll(InventoryItem& chest) {
    std::vector<ChestOpeningReward> rewards;
    for (const ClashChestRewardConfig& fixed : chest.OverrideRewards()) add(fixed, rewards);
    // One place is left for experience: a configured 4 allows 3 other cards. Fixed rewards use up
    // places too, and the loop counts cards, not draws.
    const int picks = OfKind(Section<ClashChestConfig>(_config).numberOfRewards, chest.ChestId()) - 1;
    while (std::ssize(rewards) < picks) add(draw(chest.ChestId(), rewards), rewards);
    add({.reward = {.rewards = {{RewardType::Experience, experienceOf(chest.ChestId())}}}}, rewards);
    return rewards;
}

void ChestRewardService::Grant(const std::vector<ChestOpeningReward>& rewards) {
    // The chest is already removed. If one reward fails, the player must still get the others.
    for (const ChestOpeningReward& reward : rewards)
        engine::Guard(typeid(*this), [&] { _rewards.ClaimReward(reward.Kind, reward.Value); });
}

float ChestRewardService::GetOpeningTime(const InventoryItem& chest,
                                         const std::vector<ChestOpeningReward>& rewards) const {
    const ClashChestConfig& config = Section<ClashChestConfig>(_config);
    // An exciting row that add has split into two cards counts twice here.
    const auto exciting = std::ranges::count(rewards, true, &ChestOpeningReward::IsExciting);
    if (exciting == 0) return OfKind(config.openingTimeNormal, chest.ChestId());
    if (exciting == 1) return OfKind(config.openingTimeExciting, chest.ChestId());
    return OfKind(config.openingTimeVeryExciting, chest.ChestId());
}

ClashChestRewardConfig ChestRewardService::draw(const std::string& chestId,
                                                const std::vector<ChestOpeningReward>& before) {
    const auto& ofKind = OfKind(Section<ClashChestConfig>(_config).rewards, chestId);
    // Passing the earlier rewards lets the choice of rows depend on what this chest already gives.
    const auto table = _spares.UsefulRows(ofKind, amountsOf(before));
    int sum = 0;
    for (const ClashChestRewardConfig& row : table) sum += row.frequency;
    // The + 1 lets the roll reach the full sum. The row is returned as a copy because the table is
    // local.
    return ChooseReward(table, _random.Below(std::max(sum, 0) + 1));
}

double ChestRewardService::experienceOf(const std::string& chestId) const {
    constexpr double secondsOfFight = 120;
    const ClashRewardConfig& config = Section<ClashRewardConfig>(_config);
    const double ofWin = config._experienceOverTime.Evaluate(secondsOfFight) * config._winExperienceModifier;
    // For example, 100 for a win, a chest modifier of 0.5 and a fight part of 0.6 give 100 * 0.5 *
    // 0.4 = 20. A potion modifier of 1.5 makes it 30. The advertisement bonus is not applied here.
    const double ofChest = ofWin * OfKind(config._chestExperienceModifier, chestId) * (1 - config._fightPart);
    return std::nearbyint(float(ofChest * _bonus.GetCurrentPotionExperienceModifier()));
}

// If the row has several amounts, only the first one that is not 0 counts. If a part of it is spare, there is a second
// card for the diamonds.
void ChestRewardService::add(const ClashChestRewardConfig& row, std::vector<ChestOpeningReward>& rewards) const {
    for (const auto& [kind, amount] : row.reward.rewards) {
        // Amounts up to 0.01 in size count as 0, and the next one is tried.
        if (std::abs(amount) <= 0.01f) continue;
        if (kind == RewardType::Unset || engine::NameOf(kind).empty())
            throw std::runtime_error(Format("Reward of type {0} is not considered.", int(kind)));
        const RewardConfig due = _spares.Due({.rewards = {{kind, amount}}}, amountsOf(rewards));
        for (const auto& [dueKind, dueAmount] : due.rewards)
            rewards.push_back({dueKind, dueAmount, amountText(dueKind, dueAmount), row.isExciting});
        // Leaving here ignores the row's further amounts; the throw below is reached only if no
        // amount counted.
        return;
    }
    throw std::runtime_error("a chest's reward has no matching element: all its amounts are 0");
}

std::string ChestRewardService::amountText(RewardType kind, double amount) const {
    if (kind == RewardType::Gold) return AmountText(_rewards.CalculateGold(amount));
    // Premium time is held in seconds, so 7200 shows as 2 hours.
    if (kind == RewardType::PremiumTime) return Format("{0}h", amount / 3600);
    return ToText(amount);
}

}
