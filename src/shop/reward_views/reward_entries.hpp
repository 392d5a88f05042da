#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/special_adjusters.hpp"

// A row with a reward that can be claimed once. A subclass says when, and grants it.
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

// Lets the button of its node claim a row:  "RewardClaimer": { "_entry": "#Row" }
class RewardClaimer : public engine::Component {
public:
    void Construct() { Keep(_button->OnClick.Subscribe({this, &RewardClaimer::claim})); }
    void SetEntry(RewardEntry* entry) { _entry = entry; }  // for a button that serves one row after the other

private:
    void claim();

    engine::Ref<engine::Button> _button;
    engine::Ref<RewardEntry> _entry;
    DESCRIBE(RewardClaimer, (_button, _entry))
};

// Keeps rows of rewards in order. A subclass makes them.
class RewardEntriesList : public engine::Component {
public:
    void updateEntries();  // by ascending sorting position; equal ones stay in the order of the list

protected:
    virtual std::vector<engine::Ref<RewardEntry>> Entries() const = 0;

    engine::Ref<engine::Node> _entriesHook;

private:
    DESCRIBE(RewardEntriesList, (_entriesHook))
};
