#pragma once
#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class ConfigService;
class InventoryService;
class DailyUseService;
class ProductionBonusService;
class TimeSyncService;

namespace SFL::ExperienceBonus {

// Stores until when the effect of the player's potions lasts.
class ExperienceBonusData {
public:
    static constexpr auto Version = "XPDat_v1";

    Observable<engine::DateTime>& PotionExpiresOn() { return _potionExpiresOn; }  // in UTC

private:
    Observable<engine::DateTime> _potionExpiresOn;
    DESCRIBE(ExperienceBonusData, (_potionExpiresOn))
};

struct ExperienceBonusDataRepository : GenericDataRepository<ExperienceBonusData, SaveKey::XPDat> {
    using GenericDataRepository::GenericDataRepository;
};

// Gives the player more battle experience while a potion works, or while the bonus for watching an advertisement is
// active. Both bonuses add up.
class IExperienceBonusService {
public:
    virtual ~IExperienceBonusService() = default;

    virtual int GetPotionDurationInMinutes() const = 0;
    virtual engine::TimeSpan TimeUntilPotionExpired() const = 0;
    virtual bool UsePotion() = 0;  // takes a potion from the inventory; if one still works, the times add up

    // This and the following modifiers are 1 without a bonus.
    virtual float GetCurrentPotionExperienceModifier() const = 0;
    virtual float GetCurrentAdExperienceModifier() const = 0;
    virtual float GetCompleteExperienceModifier() const = 0;
    virtual float GetCompleteExperienceBonus() const = 0;

    virtual bool HasPotionExperienceBonus() const = 0;
    virtual bool HasAdExperienceBonus() const = 0;
    bool HasAnyExperienceBonus() const { return HasAdExperienceBonus() || HasPotionExperienceBonus(); }
};

// Calculates the bonus from the save game. All times follow the server's clock.
class ExperienceBonusService : public IExperienceBonusService {
public:
    ExperienceBonusService(ExperienceBonusDataRepository& repository, const ConfigService& config,
                           const TimeSyncService& clock, const ProductionBonusService& adBonus,
                           InventoryService& inventory, DailyUseService& uses)
        : _data(repository.Data()),
          _config(config),
          _clock(clock),
          _adBonus(adBonus),
          _inventory(inventory),
          _uses(uses) {}

    int GetPotionDurationInMinutes() const override;
    engine::TimeSpan TimeUntilPotionExpired() const override;
    bool UsePotion() override;

    float GetCurrentPotionExperienceModifier() const override { return 1 + potionBonus(); }
    float GetCurrentAdExperienceModifier() const override { return 1 + adBonus(); }
    float GetCompleteExperienceModifier() const override { return 1 + GetCompleteExperienceBonus(); }
    float GetCompleteExperienceBonus() const override { return potionBonus() + adBonus(); }

    bool HasPotionExperienceBonus() const override { return TimeUntilPotionExpired().Ticks > 0; }
    bool HasAdExperienceBonus() const override;

private:
    float potionBonus() const;
    float adBonus() const;

    ExperienceBonusData& _data;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    const ProductionBonusService& _adBonus;
    InventoryService& _inventory;
    DailyUseService& _uses;
};

}
