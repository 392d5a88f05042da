#pragma once

namespace engine {
class Design;
}

void RegisterDevtools(engine::Design& design);
