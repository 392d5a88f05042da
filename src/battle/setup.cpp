#include "setup.hpp"

#include "ai/rigged_ai_settings_setter.hpp"
#include "bridge/fight_observer.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/model.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/bind_all.hpp"
#include "sides/player_data.hpp"
#include "signals.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

namespace {

// The copy of the units' design data that a context owns.
struct OwnUnitSettings {
    explicit OwnUnitSettings(const engine::Design& design) : Copies(design.CopyAssets({"UnitSettings"})) {}

    engine::Assets Copies;
};

}

void RegisterBattle(engine::Design& design) { design.Register<UnitSettings, RiggedAISettingsSetter>(); }

void BindBattle(engine::Container& base) {
    base.Single<OwnUnitSettings>();
    base.Instance(dynamic_cast<UnitSettings&>(*base.Get<OwnUnitSettings>().Copies.at("UnitSettings")));
    BindAll<GlobalFightParameters, GlobalFightObserver, RiggedAISettings, PauseFightSignal>(base);
    BindAll<AttackerDataHandler, DefenderDataHandler>(base);
}
