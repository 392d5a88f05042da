#include "boss_town_data.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/records/record_members.hpp"

template struct engine::RecordText<BossTownDatas>;

bool BossTownData::IsRewardOfLevelClaimed(int level) const {
    return std::ranges::count(*RewardClaimedOfLevel, level) > 0;
}

void BossTownData::SetRewardClaimedOfLevel(int level) {
    if (IsRewardOfLevelClaimed(level)) return;
    RewardClaimedOfLevel.Change([level](std::vector<int>& levels) { levels.push_back(level); });
}

void BossTownData::ResetRewardClaimed() {
    RewardClaimedOfLevel.Change([](std::vector<int>& levels) { levels.clear(); });
}

BossTownData& BossTownDataRepository::GetBossTownData(BossTownType type) {
    std::deque<BossTownData>& records = Data().Data();
    const auto found = std::ranges::find(records, type, &BossTownData::BossTownType);
    return found != records.end() ? *found : records.emplace_back(type, _clock.UtcNow());
}
