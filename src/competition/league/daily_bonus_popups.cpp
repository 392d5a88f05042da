/*
 * Shows the daily league bonus and lets the player collect it. The handler opens the popup when
 * the service says that a bonus is due. The popup fixes its rewards at creation, fills its rows
 * and the collect button in OnStart, and has the service pay when it closes. The info popup uses
 * the same reward rows to list the bonus of each league, and the notification follows the same due
 * flag.
 */
#include "daily_bonus_popups.hpp"

#include "foundation/currency_formatting.hpp"
#include "shell/texts/wording.hpp"
#include "shop/reward_views/reward_looks.hpp"

namespace SFL::DailyLeagueBonus {

void DailyLeagueBonusRewardItem::Construct(const DailyLeagueBonusReward& reward, const RewardLooks& looks) {
    // A reward type without a template keeps the icon that the item already has.
    if (const RewardTemplate* look = looks.Templates().GetTemplateOf(reward.RewardType))
        _icon->Sprite = look->RewardImage;
    _amountText->Text = _sign + AmountText(reward.AmountNumber, _digits);
    if (_nameText) (*_nameText)->Show(Counted("reward.kind." + engine::NameOf(reward.RewardType), reward.AmountNumber));
}

// Leaves out rewards without an animation. With one of them, none would play, and the popup would never close.
void DailyLeagueBonusCollectButton::Init(const DailyLeagueBonusRewards& rewards) {
    // Starts from an empty set, so a second call keeps nothing from the first. A reward left out
    // here is still paid, because the popup claims its own list and not this one.
    _rewardConfig = {};
    for (const DailyLeagueBonusReward& line : rewards) {
        const RewardTemplate* look = _rewardLooks->Templates().GetTemplateOf(line.RewardType);
        if (look && chooseAnimationTemplate(*look)) _rewardConfig.rewards[line.RewardType] = line.AmountNumber;
    }
}

void DailyLeagueBonusCollectButton::OnClick() {
    // std::exchange returns the old value and sets the flag in one step. The first click gets
    // false and plays the effects, and later ones get true.
    if (!std::exchange(_animationPlaying, true)) playParticleEffects();
}

void DailyLeagueBonusPopup::Construct(DailyLeagueBonusService& bonus, const League::LeagueData& standing,
                                      const ConfigService& config) {
    // Rewards, league and rank are copied together, so the payout matches what the popup shows
    // even if the league changes meanwhile.
    _rewards = bonus.CreateRewards();
    _standing = &standing;
    _league = standing.CurrentPlayerLeague;
    _rank = standing.CurrentPlayerRank;
    _configService = &config;
    OnClose.Add([this, &bonus] { bonus.ClaimRewards(_rewards); });
}

void DailyLeagueBonusPopup::OnStart() {
    for (const DailyLeagueBonusReward& line : _rewards)
        _leagueBonusRewardItem.Create(*_container, DailyLeagueBonusReward(line));
    _collectButton->Init(_rewards);
    _banner->Paint(_league);
    _leagueName->Show(League::LeagueName(*_configService, _league));
    Keep(_standing->CurrentPlayerRank.Watch({this, &DailyLeagueBonusPopup::showRank}));
}

// The rank may change while the popup is open, when the server answers. The league must stay the one that determines
// the rewards.
void DailyLeagueBonusPopup::showRank() {
    // After a change of league the new rank would not fit the league shown, so the last fitting
    // one stays. Opened at league 2 and rank 8, the popup still shows rank 8 if the player moves
    // to league 1 and rank 3.
    if (_standing->CurrentPlayerLeague == _league) _rank = _standing->CurrentPlayerRank;
    // Leagues count from 0 in the code and from 1 in the text, so league 2 is shown as 3.
    _headerText->Show(_headerTextLocalizationId, _rank, _league + 1);
}

void DailyLeagueBonusPopupHandler::Construct(const DailyLeagueBonusService& bonus, DailyLeagueBonusOffer& offer,
                                             PopupHandler& popups) {
    _bonus = &bonus;
    _offer = &offer;
    _popups = &popups;
}

void DailyLeagueBonusPopupHandler::ShowPopup() {
    // Several handlers may be enabled while one bonus is due. The shared offer keeps the second
    // one from opening another popup.
    if (*_bonus->CanRecieveBonus() && !_offer->Popup) _offer->Popup = &_popups->Show(_popup);
}

void DailyLeagueInfoPopup::OnStart() {
    for (int league = 0; league < std::ssize(_rows); ++league)
        for (const DailyLeagueBonusReward& line : _bonus->RewardsOf(league))
            _rewardItem.Create(*_rows[league], DailyLeagueBonusReward(line));
    // The mark depends on both the ranked state and the league, so a change of either one places
    // it again.
    Keep(_standing->IsRanked.Subscribe({this, &DailyLeagueInfoPopup::markOwnRow}));
    Keep(_standing->CurrentPlayerLeague.Watch({this, &DailyLeagueInfoPopup::markOwnRow}));
}

void DailyLeagueInfoPopup::markOwnRow() {
    // As an unsigned number, a negative league becomes very large, so the one comparison with the
    // row count rejects it as well.
    const std::size_t league = *_standing->CurrentPlayerLeague;
    _ownMark->SetActive(_bonus->PaysThePlayer() && league < _rows.size());
    // The mark is only moved after the range check has passed, so the index is valid here.
    if (_ownMark->IsSwitchedOn()) _ownMark->SetParent(*_rows[league]);
}

void MilitaryLeagueNotification::Construct(const DailyLeagueBonusService& bonus) {
    _bonus = &bonus;
    // The flag changes when the service finds a bonus due and when the bonus is claimed, and the
    // badge is updated both times.
    Keep(bonus.CanRecieveBonus().Subscribe({this, &MenuNotification::update}));
}

}
