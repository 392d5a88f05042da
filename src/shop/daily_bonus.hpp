#pragma once
#include "catalogue.hpp"
#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/config/shop_sections.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class ConfigService;
class HardCurrencyService;
class RewardService;
class TimeSyncService;

// What a developer may shorten for trying the cards out.
struct DailyBonusCheats {
    std::optional<double> DaySeconds, CardLifeSeconds;
};

struct DailyBonusSlot {
    DailyBonusSlotType Type = DailyBonusSlotType::SmallRevealed;
    RewardConfig Reward;

    DESCRIBE(DailyBonusSlot, (Type, Reward))
};

// A row of rewards, of which the player collects one a day for as long as the card lives. Its moments are in UTC.
struct DailyBonusCardData {
    static constexpr auto Version = "DailyBonusCardData_v1";

    std::vector<DailyBonusSlot> Slots;
    Observable<int> ClaimedSlots;
    engine::DateTime ExpiresOn, NextRewardOn;
    Observable<bool> Expired;
    Observable<bool> DailyBonusClaimable;

    bool IsComplete() const { return *ClaimedSlots >= std::ssize(Slots); }

    DESCRIBE(DailyBonusCardData, (Slots, ClaimedSlots, ExpiresOn, NextRewardOn, Expired))
};
using DailyBonusCard = std::shared_ptr<DailyBonusCardData>;  // a view may still show one that is gone

struct DailyBonusData {
    static constexpr auto Version = "DailyBonusData_v1";

    DailyBonusCard MonthlyDailyBonusCard;
    std::vector<DailyBonusCard> BoughtDailyBonusCards;

    DESCRIBE(DailyBonusData, (MonthlyDailyBonusCard, BoughtDailyBonusCards))
};

struct DailyBonusDataRepository : GenericDataRepository<DailyBonusData, SaveKey::DailyBonusData> {
    using GenericDataRepository::GenericDataRepository;
};

// The first entry whose running sum of frequencies reaches the lot, which is from 0 to the sum of all.
const RewardConfig& DailyRewardFor(const DailyRewards& table, long lot);

// Deals the cards and keeps their calendar: a free one follows the last free one, bought ones go when they are over.
class DailyBonusService : public engine::Hooks {
public:
    DailyBonusService(DailyBonusDataRepository& repository, const ShopCatalogue& catalogue, const ConfigService& config,
                      const TimeSyncService& clock, const DailyBonusCheats& cheats);

    std::vector<DailyBonusCard> Cards() const;  // the monthly one first
    engine::Event<> OnCardsChanged;             // one came or went
    void AddBoughtDailyBonusCardDatas(int count);

    bool IsAnyClaimable() const;
    bool IsOpen(const DailyBonusCardData& card) const;  // it lives, and has rewards left
    bool IsClaimable(const DailyBonusCardData& card) const;
    bool IsReachable(const DailyBonusCardData& card, int slot) const;  // without diamonds, by collecting every day
    engine::DateTime DayAfter(engine::DateTime utc) const;             // its beginning
    void Refresh(DailyBonusCardData& card) const;

private:
    void Initialize() override { Tick(0); }
    void Tick(float) override;
    bool renewMonthlyCard();
    DailyBonusCard deal(const std::vector<DailyBonusSlotType>& slots);
    const RewardConfig& draw(DailyBonusSlotType slot);

    DailyBonusData& _data;
    const ShopCatalogue& _catalogue;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    const DailyBonusCheats& _cheats;
    engine::RandomGenerator _random;
    bool _canDeal = true;  // a configuration without rewards is told of once, not in every frame
};

// Hands out the next reward of a card: once a day for free, and in between for diamonds.
class DailyBonusClaimService {
public:
    DailyBonusClaimService(const DailyBonusService& cards, RewardService& rewards, HardCurrencyService& diamonds,
                           const ConfigService& config, const TimeSyncService& clock)
        : _cards(cards), _rewards(rewards), _diamonds(diamonds), _config(config), _clock(clock) {}

    bool Claim(DailyBonusCardData& card);

    double Costs() const;
    bool IsForSale(const DailyBonusCardData& card) const { return _cards.IsOpen(card) && !_cards.IsClaimable(card); }
    bool Buy(DailyBonusCardData& card);  // tomorrow's free one still comes

private:
    void handOut(DailyBonusCardData& card);

    const DailyBonusService& _cards;
    RewardService& _rewards;
    HardCurrencyService& _diamonds;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
