#include "setup.hpp"

#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "engine/core/device_info.hpp"
#include "engine/core/input.hpp"
#include "engine/design/design.hpp"
#include "engine/net/http.hpp"
#include "engine/net/socket_io.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"

namespace engine {

void BindInterface(Container& context);
void BindControls(Container& context);
void BindMotion(Container& context);
void BindGraphics(Container& context);
void BindParticles(Container& context);
void BindScenery(Container& context);
void BindSound(Container& context);
void RegisterInterface(Design& design);
void RegisterControls(Design& design);
void RegisterMotion(Design& design);
void RegisterGraphics(Design& design);
void RegisterParticles(Design& design);
void RegisterSound(Design& design);
void RegisterScenery(Design& design);
void RegisterStandIns(Design& design);

// While the game is being made, changed files show in the next copy, and their mistakes in the log.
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

void BindServices(Container& context) {
    context.Single<Input>();
    BindInterface(context);
    BindMotion(context);
    BindGraphics(context);
    BindParticles(context);
    BindSound(context);
    BindScenery(context);
    BindControls(context);
    context.Single<HttpClient>();
    context.Single<SocketIo>();
    context.Single<Preferences>();
    context.Single<DeviceInfo>();
#ifdef DEVELOPMENT
    context.Single<DesignWatch>();
#endif
}

void RegisterComponents(Design& design) {
    RegisterInterface(design);
    RegisterMotion(design);
    RegisterGraphics(design);
    RegisterParticles(design);
    RegisterSound(design);
    RegisterScenery(design);
    RegisterControls(design);
    RegisterStandIns(design);
}

}
