/*
 * Reads, writes and checks the configuration of a season. Rank ranges have their own JSON form,
 * which contains the computed end next to start and length.
 */
#include "season_config.hpp"

#include "engine/core/random.hpp"
#include "engine/records/record_members.hpp"

namespace {

struct WrittenRankRange {
    int start = 0, length = 0;
    long long end = 0;
    DESCRIBE(WrittenRankRange, (start, length, end))
};

}

void Write(engine::JsonWriter& writer, const RankRange& range) {
    engine::Write(writer, WrittenRankRange{range.start, range.length, range.End()});
}

bool Read(engine::JsonReader& reader, const engine::Json& json, RankRange& range) {
    WrittenRankRange written;
    if (!engine::Read(reader, json, written)) return false;
    // The end that was read is dropped, because End() derives it again: start 3 and length 2 give
    // 5. If reading fails, the range keeps its old value.
    range = {written.start, written.length};
    return true;
}

template struct engine::RecordText<WonderSeasonConfig>;

WonderRewardConfig WonderRewardDistributionConfig::createConfig(RankRange range, engine::RandomGenerator& random) {
    using enum PaymentPackage;
    RewardConfig reward;
    // Cleared so that the list holds only the packages drawn below, each at most once.
    reward.packageRewards.clear();
    for (const PaymentPackage package : {DailyBonusCardsMedium, DiamondSmall, PremiumSmall, DiamondLarge})
        if (random.Below(2) == 1) reward.packageRewards.push_back(package);
    reward.rewards = {{RewardType::Diamonds, double(random.Below(50))},
                      {RewardType::BuildingMaterial, double(random.Below(20))},
                      {RewardType::ProducerCardFragment, double(random.Below(2))}};
    return {range, reward};
}

WonderSeasonRepository::WonderSeasonRepository(const engine::Files& files, const std::string& fileNameInput)
    : FileRepository(files, fileNameInput) {
    // Only a point somewhere in the name is required: "a.json" passes, "season" throws.
    if (fileNameInput.find('.') == std::string::npos)
        throw std::invalid_argument("The given FileNameInput is no File string!");
}
