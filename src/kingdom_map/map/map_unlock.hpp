#pragma once
// How the map is unlocked, and the conditions and effects of its tutorial.
#include "economy/templates.hpp"
#include "engine/ui/button.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/scenes/scene_conditions.hpp"
#include "shell/tutorials/tutorial_view.hpp"
#include "toolkit/effects/flying_icons.hpp"

class AsyncProcessor;
class BuildingMaterialService;
class CommonPopups;
class FeatureUnlockedParticleSystem;
class KingdomData;
class RegionTownsService;

// The padlock over the menu's entry for the map. It opens once the map is unlocked. The next tap removes it and shows
// the map.
class UnlockKingdomMenuButton : public engine::Component {
public:
    void Construct(UnlockConditionsTemplateRepository& unlocks, ConditionsData& conditions, MessagingService& messages,
                   AsyncProcessor& processor, CommonPopups& popups, BlockableService& blockables);
    void Tap();

private:
    void OnStart() override;
    void showState();
    bool isReached() const { return _unlockRepository->IsUnlocked(UnlockConditionType::KingdomMenuButton); }
    static engine::Routine openMap(engine::Ref<UnlockKingdomMenuButton> padlock);

    engine::Ref<engine::Button> _overlayButton;
    engine::Ref<engine::Node> _closedPadlock, _openPadlock;
    engine::Ref<Condition> _unlockOnStartCondition;  // holds if the player opened the map in an earlier run
    engine::Template<FeatureUnlockedParticleSystem> _unlockEffect;
    float _activationOffset = 0.75f;

    UnlockConditionsTemplateRepository* _unlockRepository = nullptr;
    ConditionsData* _conditionsData = nullptr;
    MessagingService* _messager = nullptr;
    AsyncProcessor* _processor = nullptr;
    CommonPopups* _popups = nullptr;
    BlockableService* _blockableService = nullptr;
    bool _wasOpened = false;
    DESCRIBE(UnlockKingdomMenuButton, (_overlayButton, _closedPadlock, _openPadlock, _unlockOnStartCondition,
                                       _unlockEffect, _activationOffset, Tap))
};

// Holds after the player has tapped the open padlock of UnlockKingdomMenuButton.
class KingdomNavigationMenuButtonUnlockedCondition : public SceneCondition {
    void Activate() override;
    DESCRIBE(KingdomNavigationMenuButtonUnlockedCondition, (), SceneCondition)
};

// Holds while the scene with the landscape of the map is loaded.
class RegionContentLoadedCondition : public SceneLoadedCondition {
    std::string targetScene() const override { return engine::NameOf(_sceneName); }

    GeneralSceneName _sceneName = GeneralSceneName::MainRegion;
    DESCRIBE(RegionContentLoadedCondition, (_sceneName), SceneLoadedCondition)
};

// Holds while the scene of a region is being loaded.
class RegionContentLoadingCondition : public SceneLoadingCondition {
    std::string targetScene() const override { return engine::NameOf(_targetRegionContent); }

    RegionName _targetRegionContent = RegionName::Undefinied;
    DESCRIBE(RegionContentLoadingCondition, (_targetRegionContent), SceneLoadingCondition)
};

// Adds the material that the next town still lacks: at each display, as the player may have spent it on another town
// since. Icons, one for each level of the first town, fly to the counter.
class TutorialAddTownCurrencyDependingOnTownLevel : public TutorialEffect {
public:
    void Construct(KingdomData& kingdom, const RegionTownsService& towns, BuildingMaterialService& material,
                   UIParticleService& icons, const TutorialViewModel::ConstructionData& step);

private:
    engine::Callback<> action() const override;

    std::string _townID, _townToBuildID;
    bool _isFirstDisplay = true;
    engine::Ref<const UIParticleAnimationTemplate> _particles;
    const TownData *_town = nullptr, *_townToBuild = nullptr;
    const RegionTownsService* _towns = nullptr;
    BuildingMaterialService* _material = nullptr;
    UIParticleService* _icons = nullptr;
    DESCRIBE(TutorialAddTownCurrencyDependingOnTownLevel, (_townID, _townToBuildID, _particles), TutorialEffect)
};
