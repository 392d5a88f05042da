#pragma once

namespace engine {

class Container;
class Design;

namespace ui {

void Register(Design& design);
void Bind(Container& context);

}

}
