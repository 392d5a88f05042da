#include "engine/design/register.hpp"
#include "particles.hpp"

namespace engine {

void BindParticles(Container& context) { context.Single<ParticleChance>(); }
void RegisterParticles(Design& design) { design.Register<ParticleSystem>(); }

}
