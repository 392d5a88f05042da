#include "setup.hpp"

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "model_image.hpp"

namespace engine {

void drawing::Register(Design& design) { design.Register<ModelImage>(); }

void drawing::Bind(Container& context) { context.Single<Portraits>(); }

}
