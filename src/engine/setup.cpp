#include "setup.hpp"

#include "drawing/setup.hpp"
#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "engine/core/input.hpp"
#include "engine/design/design.hpp"
#include "engine/net/http.hpp"
#include "engine/net/socket_io.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "motion/setup.hpp"
#include "platform/setup.hpp"
#include "scenery/setup.hpp"
#include "sound/setup.hpp"
#include "ui/setup.hpp"

namespace engine {

void Bind(Container& context) {
    context.Single<Input>();
    motion::Bind(context);
    ui::Bind(context);
    sound::Bind(context);
    scenery::Bind(context);
    drawing::Bind(context);
    platform::Bind(context);
    context.Single<HttpClient>();
    context.Single<SocketIo>();
    context.Single<Preferences>();
    context.Single<DeviceInfo>();
}

void Register(Design& design) {
    motion::Register(design);
    ui::Register(design);
    sound::Register(design);
    scenery::Register(design);
    drawing::Register(design);
    platform::Register(design);
}

}
