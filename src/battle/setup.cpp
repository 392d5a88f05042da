#include "setup.hpp"

#include "ai/rigged_ai_settings_setter.hpp"
#include "bridge/fight_observer.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/model.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/unit_creation_data.hpp"
#include "sides/player_data.hpp"
#include "signals.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

void battle::Register(engine::Design& design) { design.Register<UnitSettings, RiggedAISettingsSetter>(); }

void battle::Bind(engine::Container& base) {
    base.Asset<UnitSettings>("UnitSettings");
    BindAll<GlobalFightParameters, GlobalFightObserver, RiggedAISettings, PauseFightSignal>(base);
    BindAll<AttackerDataHandler, DefenderDataHandler>(base);
}
