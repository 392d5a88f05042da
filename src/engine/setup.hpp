#pragma once

namespace engine {

class Container;
class Design;

// What every game on this engine begins with: the services of the outermost context, and the components that design
// data may use. Screen, Files, Secrets and whatever speaks to the device (a PictureDecoder) are bound by the program;
// Application comes with the world.
void Register(Design& design);
void Bind(Container& context);

}
