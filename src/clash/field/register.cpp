#include "engine/design/register.hpp"

#include "battle/battle.hpp"
#include "buildings.hpp"
#include "clash/scene/scene_information.hpp"
#include "clash/scene/setup.hpp"
#include "engine/ui/interface.hpp"
#include "units.hpp"

void RegisterBattlefield(engine::Design& design) {
    using namespace SFL::Clashes;
    design.Register<EffectControl, EffectSpawner, AttackEffectControl, ProjectileAttackEffectControl,
                    DestroyAfterSeconds, DestroyAfterFinishingParticleSystems, InstantiateAfterStart>();
    design.Register<UnitAnimationControl, UnitSoundControl, UnitHealthbar, UnitViewSpawner>();
    design.Register<BuildingPart, CastleAnimationControl, SiegeCampAnimationControl, CastleSoundControl,
                    ClashCastleBlink, ObjectLifetimeCastleBlink>();
}
