#pragma once
// The popup with the reward of a finished season.
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "shop/reward_views/reward_particles.hpp"
#include "wonder.hpp"

namespace engine {
class ModelImage;
}
class DataSaveHandler;
class WonderRepository;
class WonderRewardEntry;
class WonderRewardService;
class WonderService;

// The player's rank. The server and the reward tables start at 0 for the best donor.
struct DonorRank {
    int FromZero = 0;
    double Shown() const { return FromZero + 1.0; }
};

// Animates the icons of the collected reward.
class WonderRewardAnimationPlayer : public RewardParticleAnimationPlayer {
public:
    void Play(const RewardConfig& reward);

private:
    RewardConfig getRewardConfig() const override { return _reward; }

    RewardConfig _reward;
    DESCRIBE(WonderRewardAnimationPlayer, (), RewardParticleAnimationPlayer)
};

// Shows the player's rank. Its button and the back key pay the reward and save the game. The popup closes when the
// icons are animated. Its construction needs a season and a DonorRank.
class WonderRewardPopup : public PopupViewModel {
public:
    void Construct(const WonderSeasonPtr& season, const DonorRank& rank, WonderRewardService& rewards,
                   DataSaveHandler& saves);
    void Collect();

private:
    void OnStart() override;
    BackActionService::Action getBackAction() override { return {this, &WonderRewardPopup::Collect}; }
    engine::Routine closeAfter(double seconds);

    engine::Ref<Localize> _rankText;
    engine::Ref<engine::ModelImage> _building;
    engine::Ref<WonderRewardAnimationPlayer> _player;
    float _maxSecondsToClose = 3;  // closes the popup even if the icons were not animated
    WonderSeasonPtr _season;
    DonorRank _rank;
    WonderRewardService* _rewards = nullptr;
    DataSaveHandler* _saves = nullptr;
    bool _isCollected = false;
    DESCRIBE(WonderRewardPopup, (_rankText, _building, _player, _maxSecondsToClose, Collect), PopupViewModel)
};

// Shows the entry of the reward table for the player's rank, as a part of the WonderRewardPopup.
class WonderRewardOfRankContainer : public engine::Component {
public:
    void Construct(const WonderSeasonPtr& season, const DonorRank& rank);

private:
    void OnStart() override;

    engine::Ref<engine::Node> _hook, _noReward;
    engine::Template<WonderRewardEntry> _entryPrefab;
    WonderSeasonPtr _season;
    DonorRank _rank;
    DESCRIBE(WonderRewardOfRankContainer, (_hook, _noReward, _entryPrefab))
};

// Opens a WonderRewardPopup for each finished season, one after the other. It belongs to the wonder's screen. If a
// request fails, it tries again when the screen is opened the next time.
class WonderRewardPopupDisplayer : public engine::Component {
public:
    void Construct(WonderRepository& repository, WonderService& service, WonderRewardService& rewards,
                   PopupHandler& popups);
    void createDummyPopup();  // for developers: shows the popup for the current season and the third rank

private:
    void OnEnabled() override { _isPreparing = false; }
    void OnFrame(float) override;
    engine::Routine showReward(int seasonID);

    engine::Template<WonderRewardPopup> _popupPrefab;
    const Wonder* _wonder = nullptr;
    WonderService* _service = nullptr;
    WonderRewardService* _rewards = nullptr;
    PopupHandler* _popups = nullptr;
    engine::Ref<WonderRewardPopup> _currentPopup;
    bool _isPreparing = false;  // stays true after a failure
    DESCRIBE(WonderRewardPopupDisplayer, (_popupPrefab, createDummyPopup))
};
