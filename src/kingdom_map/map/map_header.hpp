#pragma once
#include "engine/core/shape_random.hpp"
#include "engine/motion/timeline.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/sound/sound_players.hpp"

class CommonPopups;
class KingdomData;

// Shows the stock of building material, and plays an animation whenever it changes.
class TownBuildCurrencyDisplayViewModel : public engine::Component {
public:
    void Construct(const KingdomData& kingdom, Localizer& localizer);

private:
    void OnStart() override;
    void show();

    engine::Ref<engine::Label> _currentTownBuildCurrencyAmount;
    engine::Ref<engine::Timeline> _buildCurrencyDisplayAnimator;
    int _digitAmount = 3;
    const KingdomData* _kingdomData = nullptr;
    DESCRIBE(TownBuildCurrencyDisplayViewModel,
             (_currentTownBuildCurrencyAmount, _buildCurrencyDisplayAnimator, _digitAmount))
};

// Puts the stock of building material into the {0} of a text.
class BuildingMaterialStockLocalizable : public engine::Component {
public:
    void Construct(const KingdomData& kingdom);

private:
    engine::Ref<Localize> _text;
    int _numberDigits = 3;
    DESCRIBE(BuildingMaterialStockLocalizable, (_text, _numberDigits))
};

// Shows the name of a town.
class LocalizeTownName : public engine::Component {
public:
    void Construct(const KingdomData& kingdom) { _kingdomData = &kingdom; }

private:
    void OnCreated() override;

    std::string _townID;
    engine::Ref<Localize> _text;
    const KingdomData* _kingdomData = nullptr;
    DESCRIBE(LocalizeTownName, (_townID, _text))
};

// Shows the level of the kingdom.
class KingdomLevelViewHandler : public engine::Component {
public:
    void Construct(const KingdomData& kingdom);

private:
    engine::Ref<engine::Label> _levelNumberText;
    DESCRIBE(KingdomLevelViewHandler, (_levelNumberText))
};

// A button that opens the advisor's explanation of the kingdom's level.
class KingdomLevelButtonViewModel : public engine::Component {
public:
    void Construct(CommonPopups& popups) { _popups = &popups; }
    void Explain();

private:
    CommonPopups* _popups = nullptr;
    DESCRIBE(KingdomLevelButtonViewModel, (Explain))
};

// Plays one of its clips whenever one of the chosen values of the kingdom changes. It is silent when the kingdom loses
// levels, as it does when a boss town is reset.
class KingdomSound : public SoundComponent {
public:
    enum class SoundOption { HardCurrency, Level, ActionEventsPlayed };
    BOOST_DESCRIBE_NESTED_ENUM(SoundOption, HardCurrency, Level, ActionEventsPlayed)

    void Construct(const KingdomData& kingdom) { kingdomData = &kingdom; }

private:
    void OnEnabled() override;
    void OnDisabled() override { _watching.clear(); }
    void play();

    std::vector<SoundOption> options;
    std::vector<engine::SoundName> clips;
    const KingdomData* kingdomData = nullptr;
    int _level = 0;
    engine::ShapeRandom _random{1};
    std::vector<engine::Subscription> _watching;
    DESCRIBE(KingdomSound, (options, clips), SoundComponent)
};
