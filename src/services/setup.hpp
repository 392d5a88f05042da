#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterPublisherServices(engine::Design& design);
void BindPublisherServices(engine::Container& base);
