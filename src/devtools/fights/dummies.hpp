#pragma once
// Replacements for services of the game in a test fight. Nothing is earned, paid, saved or sent.
#include "clash/matchmaking/match_data.hpp"
#include "clash/scene/fight_reward.hpp"
#include "clash/scene/navigation.hpp"
#include "foundation/async_processor.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/chest_rewards.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"
#include "shell/sound_service.hpp"

namespace engine {
class Scenes;
}

MilitaryData DummyMilitaryData();  // sample data

struct DummyBattleExperienceService : IBattleExperienceService {
    double CalculateExperience(bool, float, int) const override { return 0; }
    double GetBattleExperience() const override { return 0; }
    void AddBattleExperience(double) override {}
    bool RequestBattleExperience(double) override { return true; }
};

// Plays no sounds, but stores the settings for sound and music.
class DummySoundService : public ISoundService {
public:
    void PlayInstancedSound(const engine::SoundName&, const engine::Playback&) override {}
    void PlaySound(const engine::SoundName&) override {}
    void StopSound(const engine::SoundName&) override {}
    void PlayMusic() override {}
    void StopMusic() override {}
    void PauseMusic() override {}
    void FadeOutMusic(float) override {}
    void FadeInMusic(float) override {}
    engine::SoundName CurrentMusic() const override { return {}; }
    void ChangeMusic(const engine::SoundName&) override {}
    void ChangeMusicAfterSound(const engine::SoundName&, const engine::SoundName&) override {}

    bool Sound() const override { return _sound; }
    bool Music() const override { return _music; }
    void SetSound(bool isOn) override { _sound = isOn; }
    void SetMusic(bool isOn) override { _music = isOn; }

private:
    bool _sound = false, _music = false;
};

namespace SFL::ExperienceBonus {

struct DummyExperienceBonusService : IExperienceBonusService {
    int GetPotionDurationInMinutes() const override { return 0; }
    engine::TimeSpan TimeUntilPotionExpired() const override { return {}; }
    bool UsePotion() override { return false; }
    float GetCurrentPotionExperienceModifier() const override { return 0; }
    float GetCurrentAdExperienceModifier() const override { return 0; }
    float GetCompleteExperienceModifier() const override { return 0; }
    float GetCompleteExperienceBonus() const override { return 0; }
    bool HasPotionExperienceBonus() const override { return false; }
    bool HasAdExperienceBonus() const override { return false; }
};

}

namespace SFL::Inventory {

// Accepts every chest and every call, but changes nothing.
class DummyClashInventoryService : public IClashInventoryService {
public:
    ClashInventoryData& Data() override { return _data = ClashInventoryData(); }

    void AddChest(const std::string&) override {}
    bool CanAddChest() const override { return true; }
    Chest PeekFloatingItem() override { return std::make_shared<InventoryItem>(); }
    void StopFloatingItem() override {}

    int GetNumberOfUseableSlots() const override { return 1; }
    int GetNumberOfOpenSlots() const override { return 1; }
    int InventorySlotCosts() const override { return 0; }
    bool CanUnlockSlot() const override { return true; }
    void UnlockSlot() override {}

    float GetOpenDurationInMinutes(const InventoryItem&) const override { return 0; }
    int NumberOfChestsThatCanBeUnlockedNow() const override { return 0; }
    bool CanStartUnlockChest(const InventoryItem&) const override { return true; }
    void StartUnlockChest(InventoryItem&) override {}

    int QuickUnlockingCosts(const InventoryItem&) const override { return 0; }
    double KeysToUnlockChest(const InventoryItem&) const override { return 0; }
    bool CanQuickUnlock(const InventoryItem&) const override { return true; }
    void QuickUnlockChest(InventoryItem&) override {}

    bool CanOpen(const InventoryItem&) const override { return true; }
    std::vector<ChestOpeningReward> RollItemsAndAddReward(Chest) override { return {}; }
    float GetOpeningTime(const InventoryItem&, const std::vector<ChestOpeningReward>&) const override { return 0; }
    void OpenChest(Chest) override {}

private:
    ClashInventoryData _data;
};

}

namespace SFL::Clashes {

struct DummyFightRewardService : engine::Object, IFightRewardService {
    engine::Routine CreateRewards(bool, bool, std::shared_ptr<FightReward>) override { co_return; }
};

// Switches between the deck editor and the fight.
class DummyClashNavigationHandler : public IClashNavigationHandler {
public:
    explicit DummyClashNavigationHandler(engine::Scenes& scenes) : _scenes(scenes) {}

    void NavigateToDeckCreation() override;
    void NavigateToFight() override;
    void NavigateBack() override;

private:
    engine::Scenes& _scenes;
};

namespace Matchmaking {

// Always returns the same opponent. Every report is accepted in the next frame.
class DummyMatchHandler : public IMatchHandler {
public:
    explicit DummyMatchHandler(AsyncProcessor& processor);

    void SearchForMatch(RiggedFightType) override {}
    void CancelMatch() override {}
    PendingReport SubmitResult(MatchResult, bool) override { return report(); }
    PendingReport SendMatchReport(MatchResult, const std::string&, const std::string&) override { return report(); }

private:
    PendingReport report();

    AsyncProcessor& _processor;
};

}

}
