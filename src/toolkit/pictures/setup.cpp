/*
 * Puts the picture cache, the portraits and the reader of picture keys into the program's
 * container.
 */
#include "setup.hpp"

#include "engine/core/container.hpp"

#include "foundation/portraits.hpp"
#include "foundation/quillop_config.hpp"
#include "player_picture.hpp"

void toolkit::pictures::Bind(engine::Container& program) {
    program.Single<LoadedWebImagesData>();
    program.Asset<PortraitDatabase>("Portraits");
    program.Single<PictureKeys>();
}
