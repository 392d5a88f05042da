/*
 * Fills a container step by step: the engine's services are bound first, because the loaders that
 * read the shipped files are taken from them. The design paths are relative, so the process must
 * run in the folder that holds design.
 */
#include "shipped_device.hpp"

#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/setup.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/sprites.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/back_actions.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"

void BindShippedDevice(engine::Container& context, glm::ivec2 screen) {
    context.Instance(engine::Screen{.Size = screen, .OnResized = {}});
    engine::Bind(context);
    // On Linux /proc/self/exe links to the running program, so the cache lies beside the
    // executable, whatever the working directory is.
    const auto cache = std::filesystem::canonical("/proc/self/exe").replace_filename("models.cache");
    context.Get<engine::ModelLibrary>().Load("design/models", cache);
    context.Get<engine::Sounds>().Load("design");
    context.Get<engine::Sprites>().Load("design/sprites");
    context.Get<engine::DeviceInfo>().Language = "en";
    shell::texts::Bind(context, "design/texts");
    toolkit::Bind(context);
    toolkit::sound::Bind(context);
    context.Single<BackActionService>();
}
