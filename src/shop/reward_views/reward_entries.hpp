#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/special_adjusters.hpp"

// A row with a reward that can be claimed once. A subclass decides when, and grants the reward.
class RewardEntry : public engine::Component, public engine::IIndexedElement {
public:
    bool Claimable() const { return _claimable; }
    bool Claimed() const { return _claimed; }
    void SetClaimable(bool claimable);
    void SetClaimed(bool claimed);
    engine::Event<> OnClaimableChange, OnClaimedChange;

    virtual int SortingPosition() const = 0;
    int Index() const override { return SortingPosition(); }

    void claimReward();  // does nothing unless it is claimable
    engine::Callback<> ClaimAction() { return {this, &RewardEntry::claimReward}; }
    engine::Event<> OnBeforeClaim, OnClaim;

protected:
    virtual void doClaim() = 0;

private:
    bool _claimable = false;
    bool _claimed = false;
    DESCRIBE(RewardEntry, (OnBeforeClaim, OnClaim))
};

// Claims a row's reward when the button of its node is tapped:  "RewardClaimer": { "_entry": "#Row" }
class RewardClaimer : public engine::Component {
public:
    void Construct() { Keep(_button->OnClick.Subscribe({this, &RewardClaimer::claim})); }
    // Call this for a button that is used by several rows, one after another.
    void SetEntry(RewardEntry* entry) { _entry = entry; }

private:
    void claim();

    engine::Ref<engine::Button> _button;
    engine::Ref<RewardEntry> _entry;
    DESCRIBE(RewardClaimer, (_button, _entry))
};

// Sorts rows of rewards. A subclass creates the rows.
class RewardEntriesList : public engine::Component {
public:
    void updateEntries();  // sorts them by ascending position; rows with the same position keep their order

protected:
    virtual std::vector<engine::Ref<RewardEntry>> Entries() const = 0;

    engine::Ref<engine::Node> _entriesHook;

private:
    DESCRIBE(RewardEntriesList, (_entriesHook))
};
