#pragma once
#include "engine/core/container.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class RewardForwarder;

// The portraits that rewards have unlocked.
struct UnlockedData {
    static constexpr auto Version = "UnlockedData_v1";

    Observable<std::vector<std::string>> UnlockedContent;
    DESCRIBE(UnlockedData, (UnlockedContent))
};

struct UnlockedDataRepository : GenericDataRepository<UnlockedData, SaveKey::UnlockedData> {
    using GenericDataRepository::GenericDataRepository;
};

// Adds the portraits that rewards grant, and knows which portraits the player has.
class UnlockedDataService : public engine::Hooks {
public:
    UnlockedDataService(UnlockedDataRepository& repository, const Repositories& all, RewardForwarder& rewards);

    bool IsUnlocked(const std::string& id) const;
    void Unlock(const std::string& id);

private:
    UnlockedData& _data;
    engine::Subscription _rewards;
};
