/*
 * Declares the call that adds the picture services to a container.
 */
#pragma once

namespace engine {
class Container;
}

namespace toolkit::pictures {

void Bind(engine::Container& program);

}
