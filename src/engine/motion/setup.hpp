#pragma once

namespace engine {

class Container;
class Design;

namespace motion {

void Register(Design& design);
void Bind(Container& context);

}

}
