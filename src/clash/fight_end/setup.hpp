#pragma once

namespace engine {
class Design;
}

void RegisterFightEnd(engine::Design& design);
