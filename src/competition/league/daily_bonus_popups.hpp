#pragma once
// The popup that pays the daily bonus of the league, and the popup that lists the bonus of each league.
#include "daily_league_bonus.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/views/popups.hpp"
#include "shop/reward_views/reward_particles.hpp"
#include "standing_displays.hpp"

namespace SFL::DailyLeagueBonus {

// Shows the icon and the amount of one reward. The name is optional.
class DailyLeagueBonusRewardItem : public engine::Component {
public:
    void Construct(const DailyLeagueBonusReward& reward, const RewardLooks& looks);

private:
    engine::Ref<engine::Image> _icon;
    engine::Ref<engine::Label> _amountText;
    std::optional<engine::Ref<Localize>> _nameText;
    std::string _sign;
    int _digits = 6;
    DESCRIBE(DailyLeagueBonusRewardItem, (_icon, _amountText, _nameText, _sign, _digits))
};

// Animates the icons of the bonus at the first click. Further clicks do nothing.
class DailyLeagueBonusCollectButton : public RewardParticleAnimationPlayer {
public:
    void Construct(const RewardLooks& looks) { _rewardLooks = &looks; }
    void Init(const DailyLeagueBonusRewards& rewards);
    void OnClick();

private:
    RewardConfig getRewardConfig() const override { return _rewardConfig; }

    RewardConfig _rewardConfig;
    bool _animationPlaying = false;
    const RewardLooks* _rewardLooks = nullptr;
    DESCRIBE(DailyLeagueBonusCollectButton, (OnClick), RewardParticleAnimationPlayer)
};

// Shows the bonus that was due when the popup was created, and pays it when it is closed. Only its button can close it.
class DailyLeagueBonusPopup : public PopupViewModel {
public:
    void Construct(DailyLeagueBonusService& bonus, const League::LeagueData& standing, const ConfigService& config);

private:
    void OnStart() override;
    void showRank();
    BackActionService::Action getBackAction() override {
        return [] {};
    }

    engine::Template<DailyLeagueBonusRewardItem> _leagueBonusRewardItem;
    engine::Ref<engine::Node> _container;
    engine::Ref<MilitaryView::LeagueBanner> _banner;
    engine::Ref<Localize> _leagueName, _headerText;
    engine::Ref<DailyLeagueBonusCollectButton> _collectButton;
    TextId _headerTextLocalizationId{"dailyLeagueBonus.popup.text"};
    DailyLeagueBonusRewards _rewards;
    int _league = 0, _rank = 0;
    const League::LeagueData* _standing = nullptr;
    const ConfigService* _configService = nullptr;
    DESCRIBE(DailyLeagueBonusPopup,
             (_leagueBonusRewardItem, _container, _banner, _leagueName, _headerText, _collectButton,
              _headerTextLocalizationId),
             PopupViewModel)
};

// The open or queued DailyLeagueBonusPopup. All handlers share it, so that there is only one.
struct DailyLeagueBonusOffer {
    engine::Ref<DailyLeagueBonusPopup> Popup;
};

// Opens the DailyLeagueBonusPopup when its node is enabled, if a bonus is due.
class DailyLeagueBonusPopupHandler : public engine::Component {
public:
    void Construct(const DailyLeagueBonusService& bonus, DailyLeagueBonusOffer& offer, PopupHandler& popups);
    void ShowPopup();

private:
    void OnEnabled() override { ShowPopup(); }

    engine::Template<DailyLeagueBonusPopup> _popup;
    const DailyLeagueBonusService* _bonus = nullptr;
    DailyLeagueBonusOffer* _offer = nullptr;
    PopupHandler* _popups = nullptr;
    DESCRIBE(DailyLeagueBonusPopupHandler, (_popup))
};

// Lists the daily bonus of every league, and marks the one that the player gets.
class DailyLeagueInfoPopup : public PopupViewModel {
public:
    void Construct(const DailyLeagueBonusService& bonus, const League::LeagueData& standing) {
        _bonus = &bonus;
        _standing = &standing;
    }

private:
    void OnStart() override;
    void markOwnRow();

    std::vector<engine::Ref<engine::Node>> _rows;  // index is the league
    engine::Ref<engine::Node> _ownMark;
    engine::Template<DailyLeagueBonusRewardItem> _rewardItem;
    const DailyLeagueBonusService* _bonus = nullptr;
    const League::LeagueData* _standing = nullptr;
    DESCRIBE(DailyLeagueInfoPopup, (_rows, _ownMark, _rewardItem), PopupViewModel)
};

// A badge that is shown while a daily bonus is due.
class MilitaryLeagueNotification : public MenuNotification {
public:
    void Construct(const DailyLeagueBonusService& bonus);
    bool ShouldShowNotification() override { return _bonus->CanRecieveBonus(); }

private:
    const DailyLeagueBonusService* _bonus = nullptr;
    DESCRIBE(MilitaryLeagueNotification, (), MenuNotification)
};

}
