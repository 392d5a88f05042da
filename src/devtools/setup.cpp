#include "setup.hpp"

#include "engine/design/register.hpp"
#include "gallery.hpp"
#include "popup_gallery.hpp"
#include "screen_size_checker.hpp"

void RegisterDevtools(engine::Design& design) {
    design.Register<GalleryPurse, GalleryTalk, GalleryWorkshop, GalleryRunner, GallerySprites, PopupGallery,
                    GalleryPlatform, ScreenSizeChecker>();
}

void BindDevtools(engine::Container&) {}
