#include "setup.hpp"

#include "engine/register.hpp"
#include "gallery.hpp"

void RegisterDevtools(engine::Design& design) {
    design.Register<GalleryPurse, GalleryTalk, GalleryWorkshop, GalleryRunner, GallerySprites, GalleryPlatform>();
}
