#pragma once
#include <memory>

#include "feature_test.hpp"
#include "services/tracking/statistics.hpp"

// A goal that depends on values of the statistics.
class Award {
public:
    virtual ~Award() = default;

    std::string ToString() const { return engine::ShortNameOf(typeid(*this)); }
    virtual bool IsComplete(Statistics& statistics) const = 0;
    virtual float Progress(Statistics& statistics) const = 0;  // 1 when the goal is reached; can be higher
    bool IsClaimed() const { return claimed; }
    void Claim();

private:
    bool claimed = false;
};

template <int Threshold> class ClickAward : public Award {
public:
    static constexpr int THRESHOLD = Threshold;

    bool IsComplete(Statistics& statistics) const override { return clicks(statistics) >= THRESHOLD; }
    float Progress(Statistics& statistics) const override { return float(clicks(statistics)) / THRESHOLD; }

private:
    static int clicks(Statistics& statistics) {
        return statistics.GetStat<int>(VLStatistics::STATSET_GAME, VLStatistics::STAT_CLICKS)->Value;
    }
};
class Click10TimesAward : public ClickAward<10> {};
class Click20TimesAward : public ClickAward<20> {};

class Awards {
public:
    void AddAward(std::unique_ptr<Award> award) { _awards.push_back(std::move(award)); }
    void Check(Statistics& statistics) const;  // logs every award that is complete
    const std::vector<std::unique_ptr<Award>>& All() const { return _awards; }

private:
    std::vector<std::unique_ptr<Award>> _awards;
};

// Counts clicks, on which two awards depend.
class AwardTester : public FeatureTest {
public:
    void Construct(const TimeSyncService& clock) { statistics.emplace(clock); }
    void Click();
    void Claim();  // claims all awards that are complete

private:
    void OnStart() override;
    void show();

    Awards awards;
    std::optional<VLStatistics> statistics;
    DESCRIBE(AwardTester, (Click, Claim), FeatureTest)
};
