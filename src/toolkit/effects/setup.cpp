/*
 * Makes the effect types known to a design, grouped by subject: screen positions with overlays,
 * flying icons, effects on the scene, and small visuals. A last group goes through
 * RegisterForDevelopment instead.
 */
#include "setup.hpp"

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "icon_animations.hpp"
#include "scene_effects.hpp"
#include "shell/sound_service.hpp"
#include "small_visuals.hpp"
#include "tap_circle.hpp"
#include "toolkit/layout/overlays.hpp"

void toolkit::effects::Register(engine::Design& design) {
    design.Register<ScreenPositionSetter, ScreenCenterPositionSetter, OverlayUIToScreenPosition,
                    OverlayUIToInventoryItemPosition, OverlayUIToProducerPosition, OverlayUIToTownHallPosition,
                    OverlayUIToRegionTownPosition>();
    // UIParticleAnimation itself is not in the list: its play is pure virtual, so only the
    // subclasses can be created.
    design.Register<UIParticleAnimationTemplate, UIParticlesAnimationViewModel, UIParticleSpawner, ParticleService,
                    FlyingIconTarget, CollectUIParticleAnimation, ClaimRewardUIParticleAnimation,
                    TapUIParticleAnimation>();
    design.Register<OneTimeUIAnimation, OneTimeUIAnimations, AnimationBasedParticleEmission,
                    EmitParticlesAtPredifinedPositions, FeatureUnlockedParticleSystem, TapCircle>();
    design.Register<Rotate, MaterialPulsing, RandomImageSwitcher, SwitchImageOnEnable>();
    // ParticleSpawner belongs to this group, although the other components from scene_effects.hpp
    // are registered above.
    design.RegisterForDevelopment<ParticleSpawner, SpriteSheetNG, TextureScrolling, MaterialTextureOffset,
                                  AnimatorBlink, AnimatorBoolTrigger, ResetTriggerOnStateExitBehaviour,
                                  TurnRectTransform, DestroyAfterConstantSeconds>();
}
