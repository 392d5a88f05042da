#pragma once
#include "catalogue.hpp"
#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class HardCurrencyService;
class RewardService;
class SpareRewardService;
class TimeSyncService;

// Shorter times for testing the cards.
struct DailyBonusCheats {
    std::optional<double> DaySeconds, CardLifeSeconds;
};

struct DailyBonusSlot {
    DailyBonusSlotType Type = DailyBonusSlotType::SmallRevealed;
    RewardConfig Reward;

    DESCRIBE(DailyBonusSlot, (Type, Reward))
};

// A row of rewards. The player collects one a day until the card expires. All times are in UTC.
struct DailyBonusCardData {
    static constexpr auto Version = "DailyBonusCardData_v1";
    static constexpr auto Identity = "ExpiresOn";

    std::vector<DailyBonusSlot> Slots;
    Observable<int> ClaimedSlots;
    engine::DateTime ExpiresOn, NextRewardOn;
    Observable<bool> Expired;
    Observable<bool> DailyBonusClaimable;

    bool IsComplete() const { return *ClaimedSlots >= std::ssize(Slots); }

    DESCRIBE(DailyBonusCardData, (Slots, ClaimedSlots, ExpiresOn, NextRewardOn, Expired))
};
using DailyBonusCard = std::shared_ptr<DailyBonusCardData>;  // shared, as a view may still show a card that was removed

struct DailyBonusData {
    static constexpr auto Version = "DailyBonusData_v1";

    DailyBonusCard MonthlyDailyBonusCard;
    std::vector<DailyBonusCard> BoughtDailyBonusCards;

    DESCRIBE(DailyBonusData, (MonthlyDailyBonusCard, BoughtDailyBonusCards))
};

struct DailyBonusDataRepository : GenericDataRepository<DailyBonusData, SaveKey::DailyBonusData> {
    using GenericDataRepository::GenericDataRepository;
};

// Returns the first entry at which the running sum of frequencies reaches `lot`, a random number from 0 to the sum of
// all frequencies.
const RewardConfig& DailyRewardFor(const DailyRewards& table, long lot);

// Creates and removes the cards: a new free card replaces an expired one, and bought cards are removed when they are
// finished.
class DailyBonusService : public engine::Hooks {
public:
    DailyBonusService(DailyBonusDataRepository& repository, const ShopCatalogue& catalogue, const ConfigService& config,
                      const TimeSyncService& clock, const SpareRewardService& spares, const DailyBonusCheats& cheats);

    std::vector<DailyBonusCard> Cards() const;  // the free monthly card first
    engine::Event<> OnCardsChanged;             // a card was added or removed
    void AddBoughtDailyBonusCardDatas(int count);

    bool IsAnyClaimable() const;
    bool IsOpen(const DailyBonusCardData& card) const;  // it has not expired, and has rewards left
    bool IsClaimable(const DailyBonusCardData& card) const;
    // Whether the player can still get this slot without diamonds, by collecting a reward every day.
    bool IsReachable(const DailyBonusCardData& card, int slot) const;
    engine::DateTime DayAfter(engine::DateTime utc) const;  // the beginning of the next day
    void Refresh(DailyBonusCardData& card) const;

private:
    void Initialize() override { Tick(0); }
    void Tick(float) override;
    engine::TimeSpan cardLife() const;
    bool renewMonthlyCard();
    DailyBonusCard deal(const std::vector<DailyBonusSlotType>& slots);
    RewardConfig draw(DailyBonusSlotType slot);

    DailyBonusData& _data;
    const ShopCatalogue& _catalogue;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    const SpareRewardService& _spares;
    const DailyBonusCheats& _cheats;
    engine::RandomGenerator _random;
    bool _canDeal = true;  // false if the configuration has no rewards, so that the error is logged only once
};

// Grants the next reward of a card: one a day for free, and further ones for diamonds.
class DailyBonusClaimService {
public:
    DailyBonusClaimService(const DailyBonusService& cards, RewardService& rewards, HardCurrencyService& diamonds,
                           const ConfigService& config, const TimeSyncService& clock)
        : _cards(cards), _rewards(rewards), _diamonds(diamonds), _config(config), _clock(clock) {}

    RewardConfig RewardOf(const DailyBonusCardData& card, int slot) const;  // what the slot brings, or has brought
    bool Claim(DailyBonusCardData& card);

    double Costs() const;
    // False while the next reward is free, and for diamonds that would cost more diamonds.
    bool IsForSale(const DailyBonusCardData& card) const;
    bool Buy(DailyBonusCardData& card);  // the free reward of the next day is not affected

private:
    void handOut(DailyBonusCardData& card);

    const DailyBonusService& _cards;
    RewardService& _rewards;
    HardCurrencyService& _diamonds;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
