#include "header.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/conditions/celebrations.hpp"

using engine::Timeline;

void TownSceneViewHandler::Construct(const TownData& town) {
    _townName->SetParameters(TextId{town.Template->NameLocalisationKey});
}

void TownCurrencyViewHandler::Construct(const TownData& town, const KingdomData& kingdom, UIActionsRepository& actions,
                                        Localizer& localizer) {
    _town = &town;
    _kingdom = &kingdom;
    _actions = &actions;
    Keep(localizer.OnLocalizerReady.Subscribe({this, &TownCurrencyViewHandler::showMoney}));
    Keep(localizer.OnLocalizerReady.Subscribe({this, &TownCurrencyViewHandler::showDiamonds}));
}

void TownCurrencyViewHandler::OnStart() {
    using Self = TownCurrencyViewHandler;
    using enum UIActionKey;
    Keep(_town->MoneyAdded.Watch({this, &Self::showMoney}));
    Keep(_town->MoneySpent.Subscribe({this, &Self::showMoney}));
    Keep(_kingdom->HardCurrencyStock.Watch({this, &Self::showDiamonds}));
    for (const auto& [key, display] : {std::pair{TownMoneyAmountIconAnimation, _moneyDisplayAnimator},
                                       {TownWorkerAmountIconAnimation, _workerDisplayAnimator},
                                       {TownDiamondsAmountIconAnimation, _diamondDisplayAnimator}})
        Keep(_actions->AddAction(key, {&*display, &Timeline::Play}));
}

void TownCurrencyViewHandler::showMoney() {
    _moneyText->SetText(AmountText(_town->Currencies.Money, _displayDigitsMoney));
    _moneyDisplayAnimator->Play();
}

void TownCurrencyViewHandler::showDiamonds() {
    _hardCurrencyText->SetText(AmountText(_kingdom->HardCurrencyStock, _displayDigitsDiamonds));
    _diamondDisplayAnimator->Play();
}

void LevelUpEffectViewModel::Construct(const TownData& town, const Pay& pay, Celebrations& celebrations) {
    _celebrations = &celebrations;
    _level->SetText(ToText(*town.Level));
    for (const auto& [label, amount] :
         {std::pair{_moneyText, pay.Money}, {_diamondsText, pay.Diamonds}, {_materialText, pay.Material}}) {
        label->SetText('+' + AmountText(amount));
        label->Owner().Parent()->SetActive(amount > 0);
    }
}

engine::Routine LevelUpEffectViewModel::play() {
    do {
        _playing.End();
        const double delay = _celebrations->IsPopupOpen() ? _delayAfterPopup : 0.1;
        engine::Routine turn = _celebrations->WaitForTurn();
        co_await turn;
        _playing = _celebrations->Begin();
        co_await engine::Seconds(delay);
    } while (_celebrations->IsCovered());
    _element->Show();
    OnShow();
    while (_element->IsMoving()) co_await engine::NextFrame();
    co_await engine::Seconds(textStayTime);
    _element->Hide();
    while (_element->IsMoving()) co_await engine::NextFrame();
    Owner().Destroy();
}

void TownLevelViewHandler::Construct(TownData& town, const ConfigService& config, UIParticleService& icons,
                                     UIActionsRepository& actions, engine::Tweens& tweens) {
    _town = &town;
    _config = &config;
    _icons = &icons;
    _actions = &actions;
    _tweens = &tweens;
}

void TownLevelViewHandler::OnStart() {
    using Self = TownLevelViewHandler;
    using enum UIActionKey;
    _trackedLevel = _town->Level;
    _celebratedLevel = _town->Level;
    _levelNumberText->SetText(ToText(_trackedLevel));
    _gloryBar->Fill = shareOf(_town->Currencies.Glory);
    Keep(_town->Level.Subscribe({this, &Self::handleLevelChanged}));
    Keep(_town->GloryAdded.Watch({this, &Self::showGlory}));
    Keep(_town->GlorySpent.Subscribe({this, &Self::showGlory}));
    Keep(_actions->AddAction(TownLevelIconAnimation, {&*_townIconAnimator, &Timeline::Play}));
    Keep(_actions->AddAction(TownGloryIconAnimation, {&*_gloryBarAnimator, &Timeline::Play}));
}

void TownLevelViewHandler::handleLevelChanged() {
    _levelNumberText->SetText(ToText(*_town->Level));
    _celebratedLevel = std::min(_celebratedLevel, *_town->Level);
    if (*_town->Level <= _trackedLevel) return beginLevel();  // the town was reset
    runBarTo(gloryToNextLevel());                             // the bar stays full until the town earns more Glory
    celebrate();
}

void TownLevelViewHandler::celebrate() {
    LevelUpEffectViewModel::Pay pay;
    for (int level = _celebratedLevel + 1; level <= *_town->Level; ++level) {
        pay.Money += _config->TownLayoutMoneyGained(*_town, level);
        pay.Diamonds += _config->TownLayoutDiamondsGained(*_town, level);
        pay.Material += _config->TownBuildingCurrencyForLevel();
    }
    for (const auto& earlier : _levelUpEffectHook->Children()) earlier->Destroy();
    _levelUpEffect.Create(*_levelUpEffectHook, LevelUpEffectViewModel::Pay(pay)).OnShow.Add([this, pay] {
        _celebratedLevel = _town->Level;
        sendIcons(pay);
    });
    _townIconAnimator->Play();
}

void TownLevelViewHandler::sendIcons(const LevelUpEffectViewModel::Pay& pay) {
    _icons->Request({.Template = _levelUpMoneyAnimationTemplate,
                     .Amount = pay.Money,
                     .Action = UIActionKey::TownMoneyAmountIconAnimation});
    _icons->Request({.Template = _levelUpDiamondsAnimationTemplate,
                     .Amount = pay.Diamonds,
                     .Action = UIActionKey::TownDiamondsAmountIconAnimation});
}

void TownLevelViewHandler::showGlory() {
    if (_trackedLevel < *_town->Level) runBarTo(gloryToNextLevel(), {this, &TownLevelViewHandler::beginLevel});
    else runBarTo(_town->Currencies.Glory);
}

void TownLevelViewHandler::beginLevel() {
    _trackedLevel = _town->Level;
    _gloryBar->Fill = 0;
    showGlory();
}

void TownLevelViewHandler::runBarTo(double glory, engine::Callback<> onArrival) {
    _gloryText->SetText(AmountText(glory) + " / " + AmountText(gloryToNextLevel()));
    _barFillTween.Kill();
    _barFillTween = ChangeTo(*_gloryBar, &engine::Image::Fill, shareOf(glory), _gloryTweenDuration);
    _tweens->Start(_barFillTween.By(engine::Ease::QuadIn).Then(std::move(onArrival)));
}

double TownLevelViewHandler::gloryToNextLevel() const { return _config->TownLayoutGloryToLevel(*_town, _trackedLevel); }

float TownLevelViewHandler::shareOf(double glory) const {
    const double needed = gloryToNextLevel();
    return glory < needed ? float(glory / needed) : 1;
}
