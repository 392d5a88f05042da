#pragma once

namespace engine {
class Design;
}

void RegisterTownView(engine::Design& design);
