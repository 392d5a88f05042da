#pragma once
// The configuration that the server stores with each season: its grades, and which ranks get which rewards.
#include "foundation/config/reward_config.hpp"
#include "foundation/encrypted_files.hpp"

namespace engine {
class JsonReader;
class RandomGenerator;
}

// The ranks from start to start + length, including both. The best donor has rank 0.
struct RankRange {
    int start = 0, length = 0;

    long long End() const { return static_cast<long long>(start) + length; }
    bool Covers(int rank) const { return start <= rank && rank <= End(); }
};
void Write(engine::JsonWriter& writer, const RankRange& range);
bool Read(engine::JsonReader& reader, const engine::Json& json, RankRange& range);

struct WonderRewardConfig {
    RankRange _rankRange;
    RewardConfig _reward;
    DESCRIBE(WonderRewardConfig, (_rankRange, _reward))
};

// The rewards of one grade, by rank.
struct WonderRewardDistributionConfig {
    std::vector<WonderRewardConfig> _wonderRewards;

    // Creates an example for developer tools.
    static WonderRewardConfig createConfig(RankRange range, engine::RandomGenerator& random);
    DESCRIBE(WonderRewardDistributionConfig, (_wonderRewards))
};

struct WonderGradeConfig {
    double _currencyForCompletion = 1000;  // the sum of all donations at which the grade is reached
    WonderRewardDistributionConfig _rewardsDistribution = {};
    DESCRIBE(WonderGradeConfig, (_currencyForCompletion, _rewardsDistribution))
};

struct WonderSeasonConfig {
    std::vector<WonderGradeConfig> _grades = {{0},     {100},   {500},   {2500},  {7500}, {12500},
                                              {20000}, {27500}, {35000}, {42500}, {50000}};
    DESCRIBE(WonderSeasonConfig, (_grades))
};

// Stores such a configuration in a file. An administrator enters the file name, which must contain a point.
class WonderSeasonRepository : public FileRepository<WonderSeasonConfig> {
public:
    WonderSeasonRepository(const engine::Files& files, const std::string& fileNameInput);
};
