#pragma once

namespace engine {
class Container;
class Design;
}

namespace services::reminders {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
