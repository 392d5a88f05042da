#pragma once

namespace engine {
class Design;
}

void RegisterFightLessons(engine::Design& design);
