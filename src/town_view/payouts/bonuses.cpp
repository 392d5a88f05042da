/*
 * Offers two bonuses, one for new town levels and a timed one on production, each through a
 * notification tab that opens a popup. Changes of the town's level, its last rewarded level or the
 * unlock state lead to one check, which requests or withdraws the level-up tab; the popup then
 * keeps the offer and claims it. The production bonus has its state in ProductionBonusService,
 * which its tab and popup read every frame, remembering what they last showed to skip repeated
 * updates.
 */
#include "bonuses.hpp"

#include "bonus_buttons.hpp"
#include "economy/timed_bonus.hpp"
#include "economy/wallets.hpp"
#include "engine/core/assign.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/application_settings.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shop/membership.hpp"
#include "wording.hpp"

using namespace engine;

void LevelUpPopupViewModel::Construct(TownData& town, LevelUpBonusService& bonuses, HardCurrencyService& diamonds,
                                      UIParticleService& icons, MessagingService& messages) {
    // The offer is kept in a member, so claim() hands in the same offer that OnStart has shown,
    // even if the town gains a level while the popup is open.
    _bonus = bonuses.Offer(town);
    _bonuses = &bonuses;
    _diamonds = &diamonds;
    _icons = &icons;
    _messages = &messages;
    _diamondCostsButton->Deal = [this] { return claim(); };
}

void LevelUpPopupViewModel::OnStart() {
    const int levels = _bonus.ToLevel - _bonus.FromLevel;
    _titleText->SetParameters(TownName(*_bonus.Town));
    _levelsText->Show(Counted("levelUp.levels", levels), levels);
    _levelText->SetText(ToText(_bonus.ToLevel));
    for (const auto& [label, amount] :
         {std::pair{_moneyText, _bonus.Money}, {_experienceText, _bonus.Experience}, {_keysText, _bonus.Keys}}) {
        label->SetText('+' + AmountText(amount));
        // The parent is switched and not just the label, so a reward of 0 leaves neither a "+0"
        // nor its surroundings on screen.
        label->Owner().Parent()->SetActive(amount > 0);
    }
    _diamondCostsButton->SetCosts(_bonus.DiamondCosts);
}

// The button has checked that the player has enough diamonds.
bool LevelUpPopupViewModel::claim() {
    // The claim comes first: if the service refuses it, the method ends before it requests
    // diamonds, closes the popup or broadcasts, and the button gets false from Deal.
    if (!_bonuses->Claim(_bonus)) return false;
    _diamonds->RequestHardCurrency(_diamondCostsButton->Costs());
    StartOutAnimation();
    _icons->Request({.Template = _popupMoneyAnimationTemplate,
                     .Amount = _bonus.Money,
                     .Action = UIActionKey::TownMoneyAmountIconAnimation});
    for (const auto& [look, amount] :
         {std::pair{_popupExperienceAnimationTemplate, _bonus.Experience}, {_popupKeysAnimationTemplate, _bonus.Keys}})
        if (amount > 0) _icons->Request({.Template = look, .Amount = amount});
    _messages->Broadcast(GeneralEvents::PopupCollectButtonTaped);
    return true;
}

void VideoAdBonusPopup::Construct(ProductionBonusService& bonus, const ConfigService& config,
                                  const ApplicationSettings& settings, const PremiumTimeService& premium) {
    _bonus = &bonus;
    _settings = &settings;
    _premium = &premium;
    _factorText->SetText(Format("x{0}", bonus.ValueIfBonusActive()));
    _extensionText->Show({settings.UseAds ? "bonus.more" : "popup.noAdBonus.production.descriptionBonusActive"},
                         HoursOf(bonus.BonusTime()));
    _bonusButtons->SetCosts(config.ProductionDiamondCostsForAdBonus());
    _bonusButtons->OnTaken.Add({this, &VideoAdBonusPopup::take});
}

// The order decides: a running bonus takes precedence over the premium text, and premium over the
// choice between the texts with and without ads.
TextId VideoAdBonusPopup::description(bool isRunning) const {
    if (isRunning) return {"bonus.received"};
    if (_premium->IsBonusActive()) return {"bonus.text.premium"};
    return {_settings->UseAds ? "bonus.text" : "popup.noAdBonus.production.descriptionBonusInactive"};
}

// Uses and time count separately. With 0 uses and 90 seconds left, the clock stays while the
// buttons and the extension text go; with 2 uses and 0 seconds, the buttons show without the other
// two.
void VideoAdBonusPopup::OnFrame(float) {
    const int uses = _bonus->RemainingUses();
    const double seconds = _bonus->BonusDuration();
    const TextId text = description(seconds > 0);
    if (engine::Assign(_shownDescription, text.Name))
        _descriptionText->Show(text, _bonus->ValueIfBonusActive(), HoursOf(_bonus->BonusTime()));
    _clock->SetActive(seconds > 0);
    _timeText->SetText(CountdownText(seconds));
    _bonusButtons->Owner().SetActive(uses > 0);
    _extensionText->Owner().SetActive(uses > 0 && seconds > 0);
    if (engine::Assign(_shownUses, uses)) _usesText->Show({uses > 0 ? "bonus.left" : "bonus.none"}, uses);
}

void VideoAdBonusPopup::take() {
    if (_bonus->GrantBonus()) OnBonus();
}

void LevelUpNotificationCreator::Construct(TownData& town, const LevelUpBonusService& bonuses,
                                           UnlockConditionsTemplateRepository& unlocks,
                                           NotificationsData& notifications) {
    _town = &town;
    _bonuses = &bonuses;
    _unlocks = &unlocks;
    _notifications = &notifications;
}

void LevelUpNotificationCreator::OnStart() {
    const Callback<> check{this, &LevelUpNotificationCreator::checkLevelUpNotification};
    Keep(_town->Level.Subscribe(check));
    Keep(_town->LevelUpBonusData.LevelOfLastBonus.Subscribe(check));
    Keep(_unlocks->Watch(UnlockConditionType::LevelUpBoniCondition, check));
}

void LevelUpNotificationCreator::checkLevelUpNotification() {
    Observable<int>& lastBonus = _town->LevelUpBonusData.LevelOfLastBonus;
    // For example, a last bonus at level 12 and a town at level 1 give 1. This writes an
    // observable that OnStart has subscribed this method to; a repeated pass finds the same
    // minimum.
    lastBonus = std::min(*lastBonus, *_town->Level);  // a town that was reset has a lower level
    if (_unlocks->IsUnlocked(UnlockConditionType::LevelUpBoniCondition) && _bonuses->IsPending(*_town))
        _notifications->Request({.Type = NotificationType::LevelUp, .View = _view, .Town = _town});
    else _notifications->Withdraw(NotificationType::LevelUp, _town);
}

void LevelUpNotification::Construct(const NotificationData& request, PopupHandler& popups) {
    _town = request.Town;
    _popups = &popups;
    Keep(_town->Level.Subscribe([this] {
        show();
        _tab->startShowAnimation();
    }));
    show();
}

void LevelUpNotification::show() {
    _titleText->SetParameters(*_town->Level);
    _text->SetParameters(TownName(*_town));
}

void VideoAdBonusNotificationCreator::Initialize() {
    constexpr auto feature = UnlockConditionType::VideoAdProductionBonusNotification;
    _unlocking = _unlocks.Watch(feature, [this] {
        if (_unlocks.IsUnlocked(feature))
            _notifications.Request({.Type = NotificationType::VideoAdBonus, .View = {"VideoAdBonusNotification"}});
    });
}

void VideoAdBonusNotification::Construct(ProductionBonusService& bonus, const PremiumTimeService& premium,
                                         PopupHandler& popups) {
    _bonus = &bonus;
    _premium = &premium;
    _popups = &popups;
    Keep(bonus.OnBonusTimeExtended.Subscribe([this](ITimedBonus&) {
        OnFrame(0);  // called first, because it allows the tab to hide again after the last minute
        _tab->startShowAnimation();
    }));
}

void VideoAdBonusNotification::OnFrame(float) {
    // Rounding up turns 0.2 seconds into 1, so the bonus counts as running until nothing is left,
    // and the tab is redrawn for whole seconds instead of every frame.
    const double seconds = std::ceil(_bonus->BonusDuration());
    // This stands outside the condition below, where a change of the seconds would skip the
    // assignment and leave _isFree outdated.
    const bool hasFreeChanged = engine::Assign(_isFree, _premium->IsBonusActive());
    if (!engine::Assign(_shownSeconds, seconds) && !hasFreeChanged) return;
    const bool isRunning = seconds > 0;
    // With the default of 60, 61 seconds give false, 60 down to 1 give true, and 0 gives false.
    _tab->KeepOut(isRunning && seconds <= _timeNotificationStaysVisable);
    _icon->Sprite = isRunning || _isFree ? _whileRunning : _whileOffered;
    if (isRunning) _text->Show({'=' + CountdownText(seconds)});
    else _text->Show(_isFree ? _premiumLabelLocalizationID : _watchAdLabelLocalizationID);
}
