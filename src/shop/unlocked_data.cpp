#include "unlocked_data.hpp"

#include "rewards.hpp"

UnlockedDataService::UnlockedDataService(UnlockedDataRepository& repository, const Repositories& all,
                                         RewardForwarder& rewards)
    : _data(repository.Data()) {
    // If the record cannot be read, the rewards stay in their own record for a later start.
    if (all.Unreadable.contains(SaveKey::UnlockedData)) return;
    _rewards = rewards.ReceiveProfileImages({this, &UnlockedDataService::Unlock});
}

bool UnlockedDataService::IsUnlocked(const std::string& id) const {
    return !id.empty() && std::ranges::count(*_data.UnlockedContent, id) > 0;
}

void UnlockedDataService::Unlock(const std::string& id) {
    if (id.empty() || IsUnlocked(id)) return;
    _data.UnlockedContent.Change([&](std::vector<std::string>& ids) { ids.push_back(id); });
}
