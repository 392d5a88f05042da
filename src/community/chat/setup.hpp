/*
 * Declares the two functions through which the chat joins the design and the container.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace community::chat {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
