#pragma once

namespace engine {
class Container;
}

namespace backend::save {

// It saves from the beginning of this context on, and once more at its end.
void Bind(engine::Container& base);

}
