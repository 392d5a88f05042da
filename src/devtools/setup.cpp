/*
 * Gathers what a development build adds to the game: types that the design can create, and
 * services in the base container. The groups of admin, features, rendering, fights and cheats
 * register themselves through their own functions. Cheat types are registered regardless of the
 * settings, while cheat services depend on them.
 */
#include "setup.hpp"

#include "admin/setup.hpp"
#include "cheats/setup.hpp"
#include "engine/design/register.hpp"
#include "features/setup.hpp"
#include "fights/setup.hpp"
#include "gallery.hpp"
#include "list_gallery.hpp"
#include "popup_gallery.hpp"
#include "publisher_gallery.hpp"
#include "render/setup.hpp"
#include "screen_size_checker.hpp"
#include "shell/application_settings.hpp"
#include "start_town.hpp"

void devtools::Register(engine::Design& design) {
    admin::Register(design);
    features::Register(design);
    render::Register(design);
    fights::Register(design);
    design.Register<GalleryPurse, GalleryTalk, GalleryRunner, GallerySprites, PopupGallery, GalleryPlatform,
                    ScreenSizeChecker, PublisherGallery>();
    design.Register<AsyncScrollerItem, AsyncScrollerItemLoader, GalleryPagedList, CarouselItem, GalleryWheels,
                    GalleryNumber, GalleryShooter, GallerySpawner>();
    cheats::Register(design);
}

void devtools::Bind(engine::Container& base) {
    base.Single<StartTownBuilder>();
    // ApplicationSettings is read during binding, so the container must be able to provide it by
    // then.
    if (base.Get<ApplicationSettings>().CheatsEnabled) cheats::Bind(base);
}
