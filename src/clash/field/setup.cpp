#include "setup.hpp"

#include "battle/battle.hpp"
#include "buildings.hpp"
#include "clash/scene/scene_information.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/interface.hpp"
#include "units.hpp"

void clash::field::Register(engine::Design& design) {
    using namespace SFL::Clashes;
    design.Register<EffectControl, AttackEffectControl, ProjectileAttackEffectControl, DestroyAfterSeconds,
                    DestroyAfterFinishingParticleSystems, InstantiateAfterStart>();
    design.RegisterForCode<EffectSpawner>();
    design.Register<UnitAnimationControl, UnitSoundControl, UnitHealthbar, UnitViewSpawner>();
    design.Register<BuildingPart, CastleAnimationControl, SiegeCampAnimationControl, CastleSoundControl,
                    ClashCastleBlink, ObjectLifetimeCastleBlink>();
}
