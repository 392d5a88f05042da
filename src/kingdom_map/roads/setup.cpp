#include "setup.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/terrain.hpp"
#include "engine/ui/label.hpp"
#include "path_meshes.hpp"
#include "trade_roads.hpp"

void kingdom_map::roads::Register(engine::Design& design) {
    design.Register<TradeRoadViewModel>();
    design.Register<Pellwick::Path::Path, Pellwick::Path::PathDecoration, Pellwick::Path::PathDecorator>();
}
