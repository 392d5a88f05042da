/*
 * Passes one design through seven parts of the shell, so that a caller can register all their
 * types with a single call.
 */
#include "setup.hpp"

#include "conditions/setup.hpp"
#include "menu/setup.hpp"
#include "saving/setup.hpp"
#include "scenes/setup.hpp"
#include "start/setup.hpp"
#include "tutorials/setup.hpp"
#include "views/setup.hpp"

void shell::Register(engine::Design& design) {
    views::Register(design);
    menu::Register(design);
    start::Register(design);
    scenes::Register(design);
    saving::Register(design);
    conditions::Register(design);
    tutorials::Register(design);
}
