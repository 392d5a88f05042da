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

// During development, reads changed files of the design data, for everything that is made afterwards, and logs their
// mistakes.
class DesignWatch : public Hooks {
public:
    explicit DesignWatch(Design& design) : _design(design) {}

private:
    void Tick(float seconds) override {
        if ((_sinceLook += seconds) < 1) return;
        _sinceLook = 0;
        if (!_design.Refresh()) return;
        LogInfo("the design data were read again");
        for (const std::string& mistake : _design.Check()) LogWarning(mistake);
    }

    Design& _design;
    float _sinceLook = 0;
};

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
#ifdef DEVELOPMENT
    context.Single<DesignWatch>();
#endif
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
