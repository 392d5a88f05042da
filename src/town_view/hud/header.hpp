#pragma once
#include "engine/motion/timeline.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/show_hide.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/effects/flying_icons.hpp"

class Celebrations;
class ConfigService;
class KingdomData;
class TownData;

// Shows the name of the open town.
class TownSceneViewHandler : public engine::Component {
public:
    void Construct(const TownData& town);

private:
    engine::Ref<Localize> _townName;
    DESCRIBE(TownSceneViewHandler, (_townName))
};

// Shows the town's Money and the player's diamonds. They blink when they change, and when flying icons arrive.
class TownCurrencyViewHandler : public engine::Component {
public:
    void Construct(const TownData& town, const KingdomData& kingdom, UIActionsRepository& actions,
                   Localizer& localizer);

private:
    void OnStart() override;
    void showMoney();
    void showDiamonds();

    engine::Ref<engine::Label> _moneyText, _hardCurrencyText;
    engine::Ref<engine::Timeline> _moneyDisplayAnimator, _workerDisplayAnimator, _diamondDisplayAnimator;
    int _displayDigitsMoney = 3, _displayDigitsDiamonds = 3;
    const TownData* _town = nullptr;
    const KingdomData* _kingdom = nullptr;
    UIActionsRepository* _actions = nullptr;
    DESCRIBE(TownCurrencyViewHandler, (_moneyText, _hardCurrencyText, _moneyDisplayAnimator, _workerDisplayAnimator,
                                       _diamondDisplayAnimator, _displayDigitsMoney, _displayDigitsDiamonds))
};

// Shows a new level and its reward in the middle of the screen, as soon as no popup is open. Destroys itself
// afterwards.
class LevelUpEffectViewModel : public engine::Component {
public:
    struct Pay {
        double Money = 0;
        double Diamonds = 0;
        double Material = 0;
    };
    void Construct(const TownData& town, const Pay& pay, Celebrations& celebrations);

    engine::Event<> OnShow;

private:
    void OnStart() override { Start(play()); }
    engine::Routine play();

    engine::Ref<engine::ShowHide> _element;
    engine::Ref<engine::Label> _level, _moneyText, _diamondsText, _materialText;
    float textStayTime = 0.5f;
    float _delayAfterPopup = 2.2f;  // seconds, so that the flying icons of the popup can arrive first
    Celebrations* _celebrations = nullptr;
    engine::Subscription _playing;
    DESCRIBE(LevelUpEffectViewModel,
             (_element, _level, _moneyText, _diamondsText, _materialText, textStayTime, _delayAfterPopup, OnShow))
};

// Shows the town's level and the Glory needed for the next one, and celebrates each new level.
class TownLevelViewHandler : public engine::Component {
public:
    void Construct(TownData& town, const ConfigService& config, UIParticleService& icons, UIActionsRepository& actions,
                   engine::Tweens& tweens);

private:
    void OnStart() override;
    void handleLevelChanged();
    void celebrate();
    void sendIcons(const LevelUpEffectViewModel::Pay& pay);
    void showGlory();
    void beginLevel();
    void runBarTo(double glory, engine::Callback<> onArrival = {});
    double gloryToNextLevel() const;
    float shareOf(double glory) const;

    engine::Ref<engine::Label> _levelNumberText, _gloryText;
    engine::Ref<engine::Image> _gloryBar;
    engine::Ref<engine::Timeline> _townIconAnimator, _gloryBarAnimator;
    engine::Ref<const UIParticleAnimationTemplate> _levelUpMoneyAnimationTemplate, _levelUpDiamondsAnimationTemplate;
    engine::Template<LevelUpEffectViewModel> _levelUpEffect;
    engine::Ref<engine::Node> _levelUpEffectHook;
    float _gloryTweenDuration = 0.3f;

    TownData* _town = nullptr;
    const ConfigService* _config = nullptr;
    UIParticleService* _icons = nullptr;
    UIActionsRepository* _actions = nullptr;
    engine::Tweens* _tweens = nullptr;
    int _trackedLevel = 0;  // the level that the bar shows; it rises only after the bar was full
    int _celebratedLevel = 0;
    engine::Tween _barFillTween;
    DESCRIBE(TownLevelViewHandler, (_levelNumberText, _gloryText, _gloryBar, _townIconAnimator, _gloryBarAnimator,
                                    _levelUpMoneyAnimationTemplate, _levelUpDiamondsAnimationTemplate, _levelUpEffect,
                                    _levelUpEffectHook, _gloryTweenDuration))
};
