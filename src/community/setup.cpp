/*
 * Hands the design and the container on to the account, chat and achievements modules, in the same
 * order for both.
 */
#include "setup.hpp"

#include "engine/core/container.hpp"

#include "account/setup.hpp"
#include "achievements/setup.hpp"
#include "chat/setup.hpp"

void community::Register(engine::Design& design) {
    account::Register(design);
    chat::Register(design);
    achievements::Register(design);
}

void community::Bind(engine::Container& base) {
    account::Bind(base);
    chat::Bind(base);
    achievements::Bind(base);
}
