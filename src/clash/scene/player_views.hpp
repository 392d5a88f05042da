#pragma once
// Views of both players, and of the health of castle and camp.
#include "battle/battle.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/pictures/player_picture.hpp"

namespace SFL::Clashes {

// Base of views that show one side of the fight. The design data choose the side.
class SideView : public engine::Component {
public:
    void Construct(Battle& battle);

protected:
    PlayerViewModel* _player = nullptr;

private:
    UnitAllegiance _side = UnitAllegiance::ATTACKER;
    DESCRIBE(SideView, (_side))
};

// Shows name, level and portrait of a side. If it has a canvas group, it is invisible for a side without a portrait.
class PlayerInfoView : public SideView {
protected:
    void OnStart() override;

private:
    engine::Ref<engine::Label> _nameText;
    std::optional<engine::Ref<engine::Label>> _levelText;
    engine::Ref<PlayerPicture> _portrait;
    std::optional<engine::Ref<engine::CanvasGroup>> _canvasGroup;
    DESCRIBE(PlayerInfoView, (_nameText, _levelText, _portrait, _canvasGroup), SideView)
};

// Shows the health of the castle as a bar and a whole number.
class DefenderView : public engine::Component {
public:
    void Construct(Battle& battle) { _defender = &battle.Defender; }
    engine::Event<float> OnHit;  // passes the share of the health that is left

private:
    void OnStart() override;
    void show();

    engine::Ref<engine::Bar> _healthSlider;
    engine::Ref<engine::Label> _healthText;
    DefenderViewModel* _defender = nullptr;
    DESCRIBE(DefenderView, (_healthSlider, _healthText, OnHit))
};

// Shows the resources of the camp as a bar and a number, which is rounded up.
class AttackerResourcesView : public engine::Component {
public:
    void Construct(Battle& battle) { _resources = &battle.Attacker.Resources; }
    engine::Event<float> OnHit;  // passes the share of the resources that is left

private:
    void OnStart() override;
    void show();

    engine::Ref<engine::Bar> _slider;
    engine::Ref<engine::Label> _text;
    const AttackerResourcesViewModel* _resources = nullptr;
    DESCRIBE(AttackerResourcesView, (_slider, _text, OnHit))
};

// Shows how many whole seconds of the fight are left, as {0} of its text. A fight may go on after that, without the
// clock.
class FightTimeLocalizeable : public engine::Component {
public:
    void Construct(Battle& battle, const ConfigService& config);

private:
    void OnStart() override;
    void show(float seconds);

    engine::Ref<Localize> _text;
    engine::Ref<engine::Node> _clock;
    Countdown* _timer = nullptr;
    float _gameTime = 0;
    int _shown = -1;
    DESCRIBE(FightTimeLocalizeable, (_text, _clock))
};

}
