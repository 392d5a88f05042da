#pragma once
// The editor for both decks of a test fight. The decks are stored on the device.
#include "battle/bridge/fight_parameters.hpp"
#include "battle/sides/player_data.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/drop_down.hpp"
#include "engine/ui/text_input.hpp"

namespace engine {
class Preferences;
}
namespace SFL::Clashes {
class IClashNavigationHandler;
struct RiggedAISettings;
}
namespace SFL {
class RiggedFightService;
struct RiggedFightTemplates;
}

namespace SFL::DebugOnly::DummyDeckLoader {

// The small card that a slot shows.
class DummyDeckCard : public engine::Component {
public:
    void Initialize(const Clashes::UnitData& unitData, const UnitCreationData& creationData);
    const Clashes::UnitData& UnitData() const { return *_unitData; }

private:
    engine::Ref<engine::Label> _manacost;
    engine::Ref<engine::Image> _portrait;
    const Clashes::UnitData* _unitData = nullptr;
    DESCRIBE(DummyDeckCard, (_manacost, _portrait))
};

// A slot of a deck, in which a unit and its level are chosen. The mana cost on its card is only updated when a unit is
// chosen, and not when the level changes.
class DummyDeckCardSlot : public engine::Component {
public:
    void Construct(const Clashes::UnitSettings& units, const ConfigService& config, engine::Preferences& preferences);

    int Level() const { return _levelIndex + 1; }
    const std::string& UnitID() const { return _unitID; }
    void SetUnitID(const std::string& id);
    Clashes::Card UnitTemplate() const;  // null if no unit is chosen
    void Reset();

private:
    static constexpr int _maxLevel = 11;

    void OnStart() override;
    void OnDestroyed() override { StoreValuesToPreferences(); }
    std::string PreferenceKeyLevel() const;
    std::string PreferenceKeyID() const;
    void StoreValuesToPreferences();
    void chooseUnit(int index);

    std::string _preferenceKey = "TestFight_MyDeck_";
    int _slotIndex = 0;
    std::string _defaultUnitID = "SmallAxe";
    engine::Ref<engine::Node> _cardHook;
    engine::Ref<engine::DropDown> _unitTypeDropdown, _level;
    engine::Template<DummyDeckCard> _deckCardPrefab;

    const Clashes::UnitSettings* _unitSettings = nullptr;
    const ConfigService* _configService = nullptr;
    engine::Preferences* _preferences = nullptr;
    engine::Ref<DummyDeckCard> _currentCard;
    std::string _unitID;
    int _levelIndex = 0;
    DESCRIBE(DummyDeckCardSlot,
             (_preferenceKey, _slotIndex, _defaultUnitID, _cardHook, _unitTypeDropdown, _level, _deckCardPrefab))
};

// The deck that consists of all slots beneath its node.
class DummyDeckCardList : public engine::Component {
public:
    Clashes::Cards GetDeck() const;
    void Reset();

private:
    DESCRIBE(DummyDeckCardList, (Reset))
};

// A button that switches between both decks.
class DummyDeckSwitchButton : public engine::Component {
public:
    void Toggle();

private:
    void OnStart() override { show(); }
    void show();

    std::string _toPlayerDeckText = "To Player Deck";
    std::string _toOpponentDeckText = "To Opponent Deck";
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::CanvasGroup> _playerPanel, _opponentPanel;
    bool _isPlayerDeck = true;
    DESCRIBE(DummyDeckSwitchButton,
             (_toPlayerDeckText, _toOpponentDeckText, _text, _playerPanel, _opponentPanel, Toggle))
};

// Shows a picture while any option but the first is chosen in a list.
class DummyGlowActivator : public engine::Component {
    void OnFrame(float) override { _image->SetEnabled(_dropdown->Index() != 0); }

    engine::Ref<engine::DropDown> _dropdown;
    engine::Ref<engine::Image> _image;
    DESCRIBE(DummyGlowActivator, (_dropdown, _image))
};

// Changes the colour of a text while any option but the first is chosen in a list.
class DummyTextColorSwitcher : public engine::Component {
    void OnFrame(float) override { _text->Tint = _dropdown->Index() != 0 ? _valueIsNotZeroColor : _valueIsZeroColor; }

    engine::Ref<engine::DropDown> _dropdown;
    engine::Ref<engine::Label> _text;
    engine::Colour _valueIsZeroColor{1}, _valueIsNotZeroColor{0, 1, 0, 1};
    DESCRIBE(DummyTextColorSwitcher, (_dropdown, _text, _valueIsZeroColor, _valueIsNotZeroColor))
};

// Sets the parameters of the fight and the data of both players, and opens the fight.
class StartClashButton : public engine::Component {
public:
    void Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                   Clashes::IClashNavigationHandler& navigation, Communication::GlobalFightParameters& parameters,
                   const ConfigService& config, engine::Preferences& preferences);
    void StartClash();  // does nothing if the castle's health is not a positive number

private:
    static constexpr auto _unlimitedManaPreferenceKey = "FIGHTBASE_UNLIMITEDMANA";
    static constexpr auto _unlimitedCardsPreferenceKey = "FIGHTBASE_UNLIMITEDCARDS";

    void OnStart() override;
    void OnDestroyed() override;

    engine::Ref<engine::Button> _button;
    engine::Ref<DummyDeckCardList> attackerDeckCreator, defenderDeckCreator;
    engine::Ref<engine::TextInput> _inputField;
    engine::Ref<engine::Toggle> _unlimitedManaToggle, _unlimitedCardsToggle, _rareRulesToggle;
    engine::Ref<engine::Node> _loadingOverlay;

    Clashes::PlayerData* _attacker = nullptr;
    Clashes::PlayerData* _defender = nullptr;
    Clashes::IClashNavigationHandler* _clashNavigationHandler = nullptr;
    Communication::GlobalFightParameters* _globalFightParameters = nullptr;
    const ConfigService* _config = nullptr;
    engine::Preferences* _preferences = nullptr;
    bool _hasUnlimitedMana = false, _hasUnlimitedCards = false;
    DESCRIBE(StartClashButton, (_button, attackerDeckCreator, defenderDeckCreator, _inputField, _unlimitedManaToggle,
                                _unlimitedCardsToggle, _rareRulesToggle, _loadingOverlay, StartClash))
};

// Starts the scripted fight that is chosen in a list: a lesson, or the fight for an enemy town. Where the player brings
// their own deck, it is the one in the editor.
class ScriptedFightButton : public engine::Component {
public:
    void Construct(const RiggedFightService& fights, const RiggedFightTemplates& kinds,
                   Communication::GlobalFightParameters& parameters, Clashes::RiggedAISettings& castle,
                   Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                   Clashes::IClashNavigationHandler& navigation, const Clashes::UnitSettings& units,
                   const ConfigService& config);
    void StartClash();

private:
    void OnStart() override;

    const RiggedFightService* _fights = nullptr;
    const RiggedFightTemplates* _kinds = nullptr;
    Communication::GlobalFightParameters* _parameters = nullptr;
    Clashes::RiggedAISettings* _castle = nullptr;
    Clashes::PlayerData* _attacker = nullptr;
    Clashes::PlayerData* _defender = nullptr;
    Clashes::IClashNavigationHandler* _navigation = nullptr;
    const Clashes::UnitSettings* _units = nullptr;
    const ConfigService* _config = nullptr;
    engine::Ref<engine::DropDown> _kind;
    engine::Ref<DummyDeckCardList> _deck;
    engine::Ref<engine::Node> _loadingOverlay;
    DESCRIBE(ScriptedFightButton, (_kind, _deck, _loadingOverlay, StartClash))
};

}
