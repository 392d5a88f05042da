#pragma once

namespace engine {

class Container;
class Design;

namespace drawing {

void Register(Design& design);
void Bind(Container& context);

}

}
