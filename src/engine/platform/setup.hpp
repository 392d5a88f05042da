#pragma once

namespace engine {

class Container;
class Design;

namespace platform {

void Register(Design& design);
void Bind(Container& context);

}

}
