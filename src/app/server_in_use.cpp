#include "server_in_use.hpp"

#include "engine/files.hpp"
#include "engine/net/address.hpp"
#include "options.hpp"

ServerInUse::ServerInUse(const Options& options) {
    const std::filesystem::path deployment = options.Settings / "deployment.json";
    _settings = QuillopConfig::Load(deployment);
    if (!options.Server.empty()) {
        _settings.UseServer(options.Server);
    } else if (engine::Address(_settings.contentUrl).IsOnThisMachine()) {
        _own.emplace(server::Options{.DataFolder = options.Data / "server",
                                     .KeyFolder = options.Settings,
                                     .DesignFolder = options.Design,
                                     .SettingsFile = deployment});
        _settings.UseServer(_own->Address());
    }
}

void ServerInUse::MoveClock(double seconds) {
    if (_own) return _own->MoveClock(engine::TimeSpan::FromSeconds(seconds));
    if (engine::Address(_settings.contentUrl).IsOnThisMachine())
        _http.Wait(_http.Send({_settings.contentUrl + "/clock?seconds=" + std::to_string(seconds), "POST"}), 2);
}
