#pragma once
// Test fights without an account, a save game or a kingdom. The scene "FightTestInit" loads "FightBase" and the deck
// editor. From there the player gets to the scene "TestFight", and after its end back to the start.
#include "battle/bridge/fight_parameters.hpp"
#include "clash/matchmaking/enemy_towns.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

class ConfigLoader;
class MessagingService;
class PopupQueue;
class ViewService;
namespace engine {
class Scenes;
}
namespace SFL::Clashes {
class IClashNavigationHandler;
}

// Loads the configuration, and then the scene that needs it.
class BaseSceneLoader : public engine::Component {
public:
    static constexpr double RetrySeconds = 1;

    void Construct(ConfigLoader& config, engine::Scenes& scenes);
    void Upgrade();

private:
    void OnStart() override;
    engine::Routine retry();
    void goOn();

    std::string _scene = "FightBase";
    engine::Ref<engine::Node> _updateNeededView;
    ConfigLoader* _config = nullptr;
    engine::Scenes* _scenes = nullptr;
    DESCRIBE(BaseSceneLoader, (_scene, _updateNeededView, Upgrade))
};

// Binds the services that a fight needs. Those of the rest of the game are replaced by dummies.
class FightBaseInstaller : public engine::Installer {
    void Install(engine::Container& context) override;

    bool _isInKingdom = false;  // the battle's settings are those of the scene around it
    DESCRIBE(FightBaseInstaller, (_isInKingdom))
};

// Sets the kind of the next fight to Test.
class GlobalParameterSetter : public engine::Component {
public:
    void Construct(SFL::Communication::GlobalFightParameters& parameters) { _globalFightParameters = &parameters; }

private:
    void OnStart() override;

    float _castleDamageModifier = 1;
    DrawType _aiDrawType = DrawType::NORMAL, _playerDrawType = DrawType::NORMAL;
    bool _canDiscardChest = true;
    SFL::Communication::GlobalFightParameters* _globalFightParameters = nullptr;
    DESCRIBE(GlobalParameterSetter, (_castleDamageModifier, _aiDrawType, _playerDrawType, _canDiscardChest))
};

// A button that starts the search for a match.
class LoadTestFightButton : public ClashStarter {
    void OnStart() override { Keep(_animatedButton->OnClick.Subscribe({this, &LoadTestFightButton::LoadFight})); }

    engine::Ref<engine::Button> _animatedButton;
    DESCRIBE(LoadTestFightButton, (_animatedButton), ClashStarter)
};

// A button that starts the fight against the opponent of the current match. During the fight it leads back.
class TestFightStart : public engine::Component {
public:
    void Construct(SFL::Clashes::IClashNavigationHandler& navigation, MessagingService& messages,
                   const ViewService& views, PopupQueue& popups);
    void ToggleFight();

private:
    void show(bool isFightLoaded);

    engine::Ref<engine::Label> _buttonText;
    SFL::Clashes::IClashNavigationHandler* _clashNavigationHandler = nullptr;
    const ViewService* _views = nullptr;
    PopupQueue* _popups = nullptr;
    bool _isFightLoaded = false;
    DESCRIBE(TestFightStart, (_buttonText, ToggleFight))
};
