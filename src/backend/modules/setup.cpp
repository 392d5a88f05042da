/*
 * Hands the design two groups of types, one call for each, and all of them through
 * RegisterForDevelopment. It creates no object itself.
 */
#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "file_cache.hpp"
#include "foundation/quillop_config.hpp"
#include "routed_client.hpp"
#include "save_data.hpp"

void backend::modules::Register(engine::Design& design) {
    using namespace Pellwick;
    design.RegisterForDevelopment<EndPoint, ConfigController, UserController, Backend>();
    design.RegisterForDevelopment<Quillop::Modules::SaveLoad, Quillop::Modules::TextureCache>();
}
