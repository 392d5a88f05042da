#pragma once

namespace engine {
class Container;
}

namespace backend::save {

// The services save the game while this context exists, and once more when it ends.
void Bind(engine::Container& base);

}
