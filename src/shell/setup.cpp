#include "setup.hpp"

#include "conditions/setup.hpp"
#include "menu/setup.hpp"
#include "tutorials/setup.hpp"
#include "views/setup.hpp"

void RegisterStart(engine::Design& design);
void RegisterScenes(engine::Design& design);
void RegisterSaveViews(engine::Design& design);

void RegisterShell(engine::Design& design) {
    RegisterViews(design);
    RegisterMenu(design);
    RegisterStart(design);
    RegisterScenes(design);
    RegisterSaveViews(design);
    RegisterConditions(design);
    RegisterTutorials(design);
}
