/*
 * Declares the one function that registers the ranking's types with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace competition::ranking {

void Register(engine::Design& design);

}
