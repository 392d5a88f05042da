#include "server_in_use.hpp"

#include "engine/core/application.hpp"
#include "engine/net/address.hpp"
#include "engine/net/http.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "options.hpp"

ServerInUse::ServerInUse(const Options& options) {
    _settings = QuillopConfig::Load(options.Deployment());
    if (!options.Server.empty()) {
        _settings.UseServer(options.Server);
    } else if (engine::Address(_settings.contentUrl).IsOnThisMachine()) {
        _makesAdministrators = options.CheatsEnabled;
        if (_makesAdministrators && _settings.apiKey.empty()) _settings.apiKey = engine::ToHex(engine::RandomBytes(16));
        _own.emplace(server::Options{.DataFolder = options.Data / "server",
                                     .KeyFolder = options.Settings,
                                     .DesignFolder = options.Design,
                                     .SettingsFile = options.Deployment(),
                                     .ProjectKey = _makesAdministrators ? _settings.apiKey : ""});
        _settings.UseServer(_own->Address());
    }
}

std::string ServerInUse::RenewPin(const std::string& userId) {
    std::string pin;
    if (_own) engine::Guard(typeid(*this), [&] { pin = _own->RenewPin(userId); });
    return pin;
}

void ServerInUse::Appoint(const std::string& userId) {
    if (_makesAdministrators) engine::Guard(typeid(*this), [&] { _own->Appoint(userId); });
}

void ServerInUse::MoveClock(double seconds) {
    if (_own) return _own->MoveClock(engine::TimeSpan::FromSeconds(seconds));
    if (!engine::Address(_settings.contentUrl).IsOnThisMachine()) return;
    const engine::Application caller;
    // A client of the world would slow headless play down to real time while it waits for the answer.
    engine::HttpClient http(caller);
    http.Wait(http.Send({_settings.contentUrl + "/clock?seconds=" + std::to_string(seconds), "POST"}), 2);
}
