#include "setup.hpp"

#include "admin/cheats_only.hpp"
#include "cheats/setup.hpp"
#include "engine/design/register.hpp"
#include "gallery.hpp"
#include "popup_gallery.hpp"
#include "screen_size_checker.hpp"
#include "shell/application_settings.hpp"

void RegisterAdminTools(engine::Design& design);
void RegisterListGallery(engine::Design& design);
void RegisterPublisherGallery(engine::Design& design);
void RegisterFeatureTests(engine::Design& design);
void RegisterFightTools(engine::Design& design);

void RegisterDevtools(engine::Design& design) {
    RegisterAdminTools(design);
    RegisterListGallery(design);
    RegisterPublisherGallery(design);
    RegisterFeatureTests(design);
    RegisterFightTools(design);
    design.Register<GalleryPurse, GalleryTalk, GalleryWorkshop, GalleryRunner, GallerySprites, PopupGallery,
                    GalleryPlatform, ScreenSizeChecker, CheatsOnly>();
    RegisterCheats(design);
}

void BindDevtools(engine::Container& base) {
    if (base.Get<ApplicationSettings>().CheatsEnabled) BindCheats(base);
}
