#pragma once
#include "daily_slots.hpp"
#include "shell/menu/notifications.hpp"
#include "shop/diamond_costs_button.hpp"
#include "toolkit/lists/grid.hpp"

// One daily bonus card: a header that gives today's reward, the slots in rows, and a button that sells the next one.
class DailyBonusCardView : public RewardEntriesList {
public:
    struct ConstructionData {
        DailyBonusCard Card;
        bool IsMonthly = false;
    };
    void Construct(const ConstructionData& data, const DailyBonusClaimService& claims, const TimeSyncService& clock);
    const DailyBonusCard& Card() const { return _data.Card; }
    RewardConfig NextReward() const;  // empty if it is hidden, or if none is left

private:
    std::vector<engine::Ref<RewardEntry>> Entries() const override;
    void OnStart() override;
    void OnFrame(float) override;
    void showDaysLeft();
    DailyBonusRewardEntry* nextSlot() const;
    bool buyNext();

    std::map<DailyBonusSlotType, engine::Template<DailyBonusRewardEntry>> _slotPrefabs;
    engine::Ref<UIGrid> _grid;
    engine::Ref<Localize> _nameText, _daysText;
    engine::Ref<RewardClaimer> _claimer;
    engine::Ref<DiamondCostsButton> _buyButton;
    engine::Ref<RewardsDisplay> _soldReward;
    engine::Ref<engine::Node> _countdown, _whileComplete;
    engine::Ref<engine::Label> _timeText;

    ConstructionData _data;
    const DailyBonusClaimService* _claims = nullptr;
    const TimeSyncService* _clock = nullptr;
    std::vector<engine::Ref<DailyBonusRewardEntry>> _slots;
    const DailyBonusRewardEntry* _soldSlot = nullptr;
    DESCRIBE(DailyBonusCardView,
             (_slotPrefabs, _grid, _nameText, _daysText, _claimer, _buyButton, _soldReward, _countdown, _whileComplete,
              _timeText),
             RewardEntriesList)
};

// Shows the reward that a card sells, beside its price.
class SoldDailyRewardDisplay : public RewardsDisplay {
    ::RewardConfig RewardConfig() const override { return _card->NextReward(); }

    engine::Ref<DailyBonusCardView> _card;
    DESCRIBE(SoldDailyRewardDisplay, (_card), RewardsDisplay)
};

// Lists the player's daily bonus cards, the free one first, and follows changes.
class DailyBonusCardsScreen : public engine::Component {
public:
    void Construct(DailyBonusService& cards, DailyBonusDataRepository& repository);

private:
    void OnStart() override;
    void show();

    engine::Ref<engine::Node> _list;
    engine::Template<DailyBonusCardView> _cardPrefab;
    DailyBonusService* _cards = nullptr;
    const DailyBonusData* _data = nullptr;
    std::vector<engine::Ref<DailyBonusCardView>> _views;
    DESCRIBE(DailyBonusCardsScreen, (_list, _cardPrefab))
};

// The badge of the daily cards. It is shown while a reward can be collected.
class DailyBonusNotification : public MenuNotification {
public:
    void Construct(DailyBonusService& cards);
    bool ShouldShowNotification() override { return _cards->IsAnyClaimable(); }

private:
    int count() override;
    void watchCards();

    DailyBonusService* _cards = nullptr;
    std::vector<engine::Subscription> _claimables;
    DESCRIBE(DailyBonusNotification, (), MenuNotification)
};
