#pragma once

namespace engine {
class Container;
}

namespace backend {

// A restart replaces this context. It needs an IRestartService there, and engine::GameServices further out.
void Bind(engine::Container& application);

}
