#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterReminders(engine::Design& design);
void BindReminders(engine::Container& base);
