#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/scenery/model.hpp"
#include "engine/ui/sprites.hpp"
#include "units/unit_data.hpp"

using namespace SFL::Clashes;

namespace {

// The copy of the units' design data that a context owns.
struct OwnUnitSettings {
    explicit OwnUnitSettings(const engine::Design& design) : Copies(design.CopyAssets({"UnitSettings"})) {}

    engine::Assets Copies;
};

}

void RegisterBattle(engine::Design& design) { design.Register<UnitSettings>(); }

void BindBattle(engine::Container& base) {
    base.Single<OwnUnitSettings>();
    base.Instance(dynamic_cast<UnitSettings&>(*base.Get<OwnUnitSettings>().Copies.at("UnitSettings")));
}
