#include "reward_entries.hpp"

#include "engine/core/assign.hpp"

void RewardEntry::SetClaimable(bool claimable) {
    if (engine::Assign(_claimable, claimable)) OnClaimableChange();
}

void RewardEntry::SetClaimed(bool claimed) {
    if (engine::Assign(_claimed, claimed)) OnClaimedChange();
}

void RewardEntry::claimReward() {
    if (!_claimable) return;
    OnBeforeClaim();
    doClaim();
    OnClaim();
}

void RewardClaimer::claim() {
    if (_entry) _entry->claimReward();
}

void RewardEntriesList::updateEntries() {
    std::vector<engine::Ref<RewardEntry>> entries = Entries();
    std::erase_if(entries, [](const auto& entry) { return !entry; });
    std::ranges::stable_sort(entries, {}, [](const auto& entry) { return entry->SortingPosition(); });
    for (const auto& entry : entries) entry->Owner().SetParent(*_entriesHook);
}
