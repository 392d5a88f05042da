#include "engine/register.hpp"
#include "image.hpp"

namespace engine {

void BindGraphics(Container& context) {
    context.Single<Sheets>();
    context.Single<Sprites>();
}

void RegisterGraphics(Design& design) { design.Register<Image>(); }

}
