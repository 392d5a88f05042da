#pragma once

namespace engine {

class Container;
class Design;

namespace sound {

void Register(Design& design);
void Bind(Container& context);

}

}
