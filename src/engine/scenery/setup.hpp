#pragma once

namespace engine {

class Container;
class Design;

namespace scenery {

void Register(Design& design);
void Bind(Container& context);

}

}
