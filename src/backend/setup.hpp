#pragma once

namespace engine {
class Container;
}

namespace backend {

// Binds this folder's services to a context that a restart replaces. That context needs an IRestartService, and an
// outer one engine::GameServices.
void Bind(engine::Container& application);

}
