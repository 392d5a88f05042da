#include "setup.hpp"

#include "effects/flying_icons.hpp"
#include "engine/ui/interface.hpp"

void RegisterCamera(engine::Design& design);
void RegisterEffects(engine::Design& design);
void RegisterSounds(engine::Design& design);

void RegisterToolkit(engine::Design& design) {
    RegisterCamera(design);
    RegisterEffects(design);
    RegisterSounds(design);
}

void BindToolkit(engine::Container& application) {
    application.Single<ScreenPositionsRepository>();
    application.Single<UIActionsRepository>();
    application.Single<UIParticleService>();
}
