#pragma once

namespace engine {

class Container;
class Design;

// Registers the components, and binds the services of the outermost context, that every game on this engine needs. The
// program itself binds Screen, Files, Secrets and everything that uses the device, such as a PictureDecoder.
// Application comes with the world.
void Register(Design& design);
void Bind(Container& context);

}
