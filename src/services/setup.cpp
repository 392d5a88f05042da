#include "setup.hpp"

void RegisterPublisherServices(engine::Design&) {}

void BindPublisherServices(engine::Container&) {}
