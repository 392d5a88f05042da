#pragma once
// The popup that pays the league's daily bonus, and the one that tells what each league pays.
#include "daily_league_bonus.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/views/popups.hpp"
#include "shop/reward_views/reward_particles.hpp"
#include "standing_displays.hpp"

namespace SFL::DailyLeagueBonus {

// The icon and the amount of one reward, and perhaps its name.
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

// Lets the bonus fly at the first click.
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

// Offers the bonus as it was when the popup was made, and pays it on closing. Only its button closes it.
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

// The popup that is open or waits in the queue, whichever handler has asked for it.
struct DailyLeagueBonusOffer {
    engine::Ref<DailyLeagueBonusPopup> Popup;
};

// Offers a due bonus whenever its node is switched on.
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

// Lists the bonus of every league.
class DailyLeagueInfoPopup : public PopupViewModel {
public:
    void Construct(const DailyLeagueBonusService& bonus) { _bonus = &bonus; }

private:
    void OnStart() override;

    std::vector<engine::Ref<engine::Node>> _rows;  // by league
    engine::Template<DailyLeagueBonusRewardItem> _rewardItem;
    const DailyLeagueBonusService* _bonus = nullptr;
    DESCRIBE(DailyLeagueInfoPopup, (_rows, _rewardItem), PopupViewModel)
};

// The badge that leads to a due bonus.
class MilitaryLeagueNotification : public MenuNotification {
public:
    void Construct(const DailyLeagueBonusService& bonus);
    bool ShouldShowNotification() override { return _bonus->CanRecieveBonus(); }

private:
    const DailyLeagueBonusService* _bonus = nullptr;
    DESCRIBE(MilitaryLeagueNotification, (), MenuNotification)
};

}
