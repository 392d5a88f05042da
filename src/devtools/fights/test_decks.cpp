#include "test_decks.hpp"

#include <charconv>

#include "clash/matchmaking/rigged_fights.hpp"
#include "clash/scene/navigation.hpp"
#include "engine/core/assign.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/text_tools.hpp"
#include "trial_units.hpp"

namespace SFL::DebugOnly::DummyDeckLoader {

void DummyDeckCard::Initialize(const Clashes::UnitData& unitData, const UnitCreationData& creationData) {
    _unitData = &unitData;
    _manacost->SetText(std::to_string(int(creationData.Manacost)));
    _portrait->Sprite = {unitData.Image.Name};
}

void DummyDeckCardSlot::Construct(const Clashes::UnitSettings& units, const ConfigService& config,
                                  engine::Preferences& preferences) {
    _unitSettings = &units;
    _configService = &config;
    _preferences = &preferences;
}

// The card is created before the stored level is set, so it shows the mana cost at the first level.
void DummyDeckCardSlot::OnStart() {
    std::vector<std::string> levels, ids;
    for (int level = 1; level <= _maxLevel; ++level) levels.push_back(std::to_string(level));
    for (const Clashes::UnitData& unit : _unitSettings->Units) ids.push_back(unit.Id);
    _level->SetOptions(levels);
    _unitTypeDropdown->SetOptions(ids);

    const std::string stored = _preferences->GetText(PreferenceKeyID(), _defaultUnitID);
    SetUnitID(_unitSettings->Find(stored) ? stored : _defaultUnitID);
    _unitTypeDropdown->SetIndex(int(std::ranges::find(ids, _unitID) - ids.begin()));
    Keep(_level->OnChanged.Subscribe([this](int index) { _levelIndex = index; }));
    _level->SetIndex(_preferences->GetNumber(PreferenceKeyLevel(), 1));
    Keep(_unitTypeDropdown->OnChanged.Subscribe({this, &DummyDeckCardSlot::chooseUnit}));
}

void DummyDeckCardSlot::chooseUnit(int index) { SetUnitID(_unitTypeDropdown->Options().at(index)); }

void DummyDeckCardSlot::SetUnitID(const std::string& id) {
    if (!engine::Assign(_unitID, id)) return;
    if (_currentCard) _currentCard->Owner().Destroy();
    _currentCard = nullptr;
    const Clashes::UnitData* unit = _unitSettings->Find(id);
    if (!unit) return;
    _currentCard = &_deckCardPrefab.Create(*_cardHook);
    _currentCard->Initialize(*unit, _configService->GetUnitCreationData(id, Level() - 1));
}

Clashes::Card DummyDeckCardSlot::UnitTemplate() const {
    return _currentCard ? Clashes::CreateCard(_currentCard->UnitData(), Level() - 1, *_configService) : nullptr;
}

void DummyDeckCardSlot::Reset() {
    const std::vector<std::string>& ids = _unitTypeDropdown->Options();
    _level->SetIndex(1);
    _unitTypeDropdown->SetIndex(int(std::ranges::find(ids, _defaultUnitID) - ids.begin()));
}

std::string DummyDeckCardSlot::PreferenceKeyLevel() const { return Format("{0}_{1}_LVL", _preferenceKey, _slotIndex); }
std::string DummyDeckCardSlot::PreferenceKeyID() const { return Format("{0}_{1}_ID", _preferenceKey, _slotIndex); }

void DummyDeckCardSlot::StoreValuesToPreferences() {
    if (_unitID.empty()) return;  // this slot was never started, so it has no values to store
    engine::LogInfo(Format("Storing to [{0}] value [{1}]", PreferenceKeyLevel(), Level() - 1));
    _preferences->SetNumber(PreferenceKeyLevel(), Level() - 1);
    engine::LogInfo(Format("Storing to [{0}] value [{1}]", PreferenceKeyID(), _unitID));
    _preferences->SetText(PreferenceKeyID(), _unitID);
}

Clashes::Cards DummyDeckCardList::GetDeck() const {
    Clashes::Cards deck;
    for (const DummyDeckCardSlot* slot : Owner().GetAll<DummyDeckCardSlot>())
        if (Clashes::Card card = slot->UnitTemplate()) deck.push_back(std::move(card));
    return deck;
}

void DummyDeckCardList::Reset() {
    for (DummyDeckCardSlot* slot : Owner().GetAll<DummyDeckCardSlot>()) slot->Reset();
}

void DummyDeckSwitchButton::Toggle() {
    _isPlayerDeck = !_isPlayerDeck;
    show();
}

void DummyDeckSwitchButton::show() {
    const auto set = [](engine::CanvasGroup& panel, bool isShown) {
        panel.Alpha = isShown;
        panel.IsInteractable = isShown;
        panel.CatchesPointer = isShown;
    };
    _text->SetText(_isPlayerDeck ? _toOpponentDeckText : _toPlayerDeckText);
    set(*_playerPanel, _isPlayerDeck);
    set(*_opponentPanel, !_isPlayerDeck);
}

void StartClashButton::Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                                 Clashes::IClashNavigationHandler& navigation,
                                 Communication::GlobalFightParameters& parameters, const ConfigService& config,
                                 engine::Preferences& preferences) {
    _attacker = &attacker.Data;
    _defender = &defender.Data;
    _clashNavigationHandler = &navigation;
    _globalFightParameters = &parameters;
    _config = &config;
    _preferences = &preferences;
}

void StartClashButton::OnStart() {
    _loadingOverlay->SetActive(false);
    _inputField->SetText(ToText(_config->CastleHealth()));
    _hasUnlimitedMana = _preferences->GetNumber(_unlimitedManaPreferenceKey) == 1;
    _hasUnlimitedCards = _preferences->GetNumber(_unlimitedCardsPreferenceKey) == 1;
    _unlimitedManaToggle->SetCheckedSilently(_hasUnlimitedMana);
    _unlimitedCardsToggle->SetCheckedSilently(_hasUnlimitedCards);
    Keep(_unlimitedManaToggle->OnChanged.Subscribe([this](bool isOn) { _hasUnlimitedMana = isOn; }));
    Keep(_unlimitedCardsToggle->OnChanged.Subscribe([this](bool isOn) { _hasUnlimitedCards = isOn; }));
    _rareRulesToggle->SetCheckedSilently(_preferences->GetNumber(RareTurnRules::PreferenceKey) == 1);
    Keep(_rareRulesToggle->OnChanged.Subscribe(
        [this](bool isOn) { _preferences->SetNumber(RareTurnRules::PreferenceKey, isOn); }));
}

void StartClashButton::OnDestroyed() {
    _preferences->SetNumber(_unlimitedManaPreferenceKey, _hasUnlimitedMana);
    _preferences->SetNumber(_unlimitedCardsPreferenceKey, _hasUnlimitedCards);
}

static std::optional<float> readPositive(const std::string& text) {
    float number = 0;
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    constexpr float mostToShow = 1e9f;
    const bool isFine = error == std::errc() && stop == end && number > 0 && number <= mostToShow;
    return isFine ? std::optional(number) : std::nullopt;
}

void StartClashButton::StartClash() {
    const std::optional<float> health = readPositive(_inputField->Text());
    if (!health) return _button->Refuse();
    constexpr float unlimited = 999999;
    _globalFightParameters->CastleMaxHealthOverride = *health;
    _globalFightParameters->IsCastleHealthOverriden = true;
    const float mana = _hasUnlimitedMana ? unlimited : 1;
    _globalFightParameters->ManaRegenModifier = mana;
    _globalFightParameters->ManaUnlockModifier = mana;
    _globalFightParameters->CardDrawModifier = _hasUnlimitedCards ? unlimited : 1;

    _attacker->AttackingDeck = attackerDeckCreator->GetDeck();
    _defender->DefendingDeck = defenderDeckCreator->GetDeck();
    if (_attacker->AttackingDeck.empty() || _defender->DefendingDeck.empty()) return _button->Refuse();
    _attacker->Name = "ME";
    _defender->Name = "Opponent";
    _loadingOverlay->SetActive(true);
    _clashNavigationHandler->NavigateToFight();
}

void ScriptedFightButton::Construct(const RiggedFightService& fights, const RiggedFightTemplates& kinds,
                                    Communication::GlobalFightParameters& parameters, Clashes::RiggedAISettings& castle,
                                    Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                                    Clashes::IClashNavigationHandler& navigation, const Clashes::UnitSettings& units,
                                    const ConfigService& config) {
    _fights = &fights;
    _kinds = &kinds;
    _parameters = &parameters;
    _castle = &castle;
    _attacker = &attacker.Data;
    _defender = &defender.Data;
    _navigation = &navigation;
    _units = &units;
    _config = &config;
}

void ScriptedFightButton::OnStart() {
    std::vector<std::string> names;
    for (const RiggedFightTemplate& kind : _kinds->Template) names.push_back(engine::NameOf(kind.Type));
    _kind->SetOptions(names);
}

void ScriptedFightButton::StartClash() {
    const Clashes::Cards chosen = _deck->GetDeck();
    std::map<std::string, int> levels;
    MilitaryDeckData deck;
    for (const Clashes::Card& card : chosen) {
        deck.MandatoryCards.push_back(Clashes::IdOf(card));
        levels[Clashes::IdOf(card)] = card->UnitCreationData.Level;
    }
    _parameters->RiggedFightType = _kinds->Template.at(_kind->Index()).Type;
    const Clashes::Matchmaking::MatchData match = _fights->CreateRiggedMatchData(*_parameters, deck, *_castle);
    _parameters->RiggedFightType = RiggedFightType::Test;  // the end of such a fight leads back to the test scene

    _attacker->Name = "ME";
    _attacker->AttackingDeck.clear();
    for (const std::string& id : match.AttackerDeck.MandatoryCards)
        _attacker->AttackingDeck.push_back(Clashes::CreateCheckedCard(*_units, id, levels[id], *_config));
    _defender->Name = match.OpponentProfileData.PlayerName;
    _defender->Portrait = match.OpponentPictureKey;
    _defender->Level = match.OpponentProfileData.KingdomLevelData;
    _defender->DefendingDeck.clear();
    for (const OpponentCardData& card : match.OpponentDefenderDeck.Deck)
        if (const Clashes::UnitData* kind = _units->Find(card.Id))
            _defender->DefendingDeck.push_back(Clashes::CreateCard(*kind, card.Level, *_config));
    _loadingOverlay->SetActive(true);
    _navigation->NavigateToFight();
}

}
