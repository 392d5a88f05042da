#pragma once
// The popup that pays the reward of a finished season.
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
struct Rank;

// The player's rank as the server and the reward tables count it: the best donor has 0.
struct DonorRank {
    int FromZero = 0;
    double Shown() const { return FromZero + 1.0; }
};

// Lets the icons of the collected reward fly.
class WonderRewardAnimationPlayer : public RewardParticleAnimationPlayer {
public:
    void Play(const RewardConfig& reward);

private:
    RewardConfig getRewardConfig() const override { return _reward; }

    RewardConfig _reward;
    DESCRIBE(WonderRewardAnimationPlayer, (), RewardParticleAnimationPlayer)
};

// Tells the player's place. Its button and the back key collect; it saves, and closes when the icons are on their way.
// It is made with a season and a DonorRank.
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
    float _maxSecondsToClose = 3;  // should the icons not play
    WonderSeasonPtr _season;
    DonorRank _rank;
    WonderRewardService* _rewards = nullptr;
    DataSaveHandler* _saves = nullptr;
    bool _isCollected = false;
    DESCRIBE(WonderRewardPopup, (_rankText, _building, _player, _maxSecondsToClose, Collect), PopupViewModel)
};

// In that popup: the entry of the reward table that covers the player's rank.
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

// Lives on the wonder's screen, and offers the reward of one finished season after the other. After a failure it leaves
// the season to the next opening of the screen.
class WonderRewardPopupDisplayer : public engine::Component {
public:
    void Construct(WonderRepository& repository, WonderService& service, const WonderRewardService& rewards,
                   PopupHandler& popups);
    void createDummyPopup();  // to check the layout: the current season and the third place

private:
    void OnFrame(float) override;
    void onSeason(const WonderSeasonPtr& season);
    void onRank(const std::optional<Rank>& rank);

    engine::Template<WonderRewardPopup> _popupPrefab;
    const Wonder* _wonder = nullptr;
    WonderService* _service = nullptr;
    const WonderRewardService* _rewards = nullptr;
    PopupHandler* _popups = nullptr;
    engine::Ref<WonderRewardPopup> _currentPopup;
    int _seasonID = 0;  // whose popup is being prepared
    WonderSeasonPtr _season;
    bool _creating = false;
    DESCRIBE(WonderRewardPopupDisplayer, (_popupPrefab, createDummyPopup))
};
