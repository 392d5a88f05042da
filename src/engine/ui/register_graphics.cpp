#include "engine/design/register.hpp"
#include "image.hpp"
#include "label.hpp"

namespace engine {

void BindGraphics(Container& context) {
    context.Single<Sheets>();
    context.Single<Sprites>();
    context.Single<Letters>();
}

void RegisterGraphics(Design& design) { design.Register<Font, TextMarkup, Image, Label>(); }

}
