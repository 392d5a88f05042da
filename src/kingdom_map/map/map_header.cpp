/*
 * Keeps the map's header in step with KingdomData: labels, texts and a sound react to its
 * observable values. Each Construct stores or watches the kingdom, and the callbacks read the
 * current value again when they run, not one passed to them. Subscriptions given to Keep stay with
 * the component, while KingdomSound holds its own list so that it can drop them when disabled.
 */
#include "map_header.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/views/common_popups.hpp"

void TownBuildCurrencyDisplayViewModel::Construct(const KingdomData& kingdom, Localizer& localizer) {
    // Set before the subscription below, because show() reads this pointer whichever event calls
    // it.
    _kingdomData = &kingdom;
    Keep(localizer.OnLocalizerReady.Subscribe({this, &TownBuildCurrencyDisplayViewModel::show}));
}

void TownBuildCurrencyDisplayViewModel::OnStart() {
    // This first drawing leaves the animation out; it plays on later changes of the amount.
    show();
    Keep(_kingdomData->TownBuildCurrencyAmount.Subscribe([this] {
        show();
        _buildCurrencyDisplayAnimator->Play();
    }));
}

void TownBuildCurrencyDisplayViewModel::show() {
    _currentTownBuildCurrencyAmount->SetText(AmountText(_kingdomData->TownBuildCurrencyAmount, _digitAmount));
}

void BuildingMaterialStockLocalizable::Construct(const KingdomData& kingdom) {
    const Observable<double>& stock = kingdom.TownBuildCurrencyAmount;
    Keep(stock.Watch([this, &stock] { _text->SetParameters(AmountText(stock, _numberDigits)); }));
}

void LocalizeTownName::OnCreated() {
    const TownData* town = _kingdomData->GetTownDataOfLocation(_townID);
    // A wrong _townID ends in an exception here, so the template below is not read through a null
    // pointer.
    if (!town) throw std::out_of_range("there is no town " + _townID);
    _text->Show({town->Template->NameLocalisationKey});
}

void KingdomLevelViewHandler::Construct(const KingdomData& kingdom) {
    Keep(kingdom.Level.Watch([this, &kingdom] { _levelNumberText->SetText(std::to_string(*kingdom.Level)); }));
}

void KingdomLevelButtonViewModel::Explain() { _popups->ShowAdvice(Advice::KingdomLevelDescription); }

void KingdomSound::OnEnabled() {
    const std::map<SoundOption, const ObservableObject*> values{
        {SoundOption::HardCurrency, &kingdomData->HardCurrencyStock},
        {SoundOption::Level, &kingdomData->Level},
        {SoundOption::ActionEventsPlayed, &kingdomData->ActionEventsPlayed}};
    for (const SoundOption option : options)
        _watching.push_back(values.at(option)->Subscribe({this, &KingdomSound::play}));
    // Read again at each enabling, so that play() does not compare with a level from before a
    // pause.
    _level = kingdomData->Level;
}

void KingdomSound::play() {
    // The exchange stores the new level even when no sound follows. From 5 to 4 gives 5 > 4, so it
    // stays silent; a later change of hard currency at level 4 gives 4 > 4, which is false, and a
    // clip plays.
    const bool isShrinking = std::exchange(_level, *kingdomData->Level) > *kingdomData->Level;
    if (!isShrinking && !clips.empty()) _soundService->PlayInstancedSound(_random.Pick(clips));
}
