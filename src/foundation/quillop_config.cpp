#include "quillop_config.hpp"

#include "engine/core/characters.hpp"
#include "engine/net/address.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "language_helper.hpp"
#include "text_tools.hpp"

QuillopConfig QuillopConfig::Load(const std::filesystem::path& file) try {
    if (!exists(symlink_status(file))) return {};  // a link that leads nowhere hides which server it is
    return engine::FromJson<QuillopConfig>(engine::ReadFile(file));
} catch (const engine::JsonError& error) {
    throw engine::JsonError(file.string() + ": " + error.what());
}

void QuillopConfig::UseServer(const std::string& address) {
    const engine::Address server(address);
    if (server.Host.empty())
        throw std::invalid_argument(
            "the address of a server is written like https://play.example.org, or on this "
            "machine like http://127.0.0.1:8470");
    if (server.Scheme != "https" && !server.IsOnThisMachine())
        throw std::invalid_argument("other machines are reached by https only, and " + address +
                                    " is none; the README tells how two machines share a server");
    apiKey = KeyFor(address);
    backendUrl = address.substr(0, address.find_last_not_of('/') + 1);
    static_cast<ServiceAddresses&>(*this) = {.contentUrl = backendUrl};
}

std::string QuillopConfig::KeyFor(const std::string& address) const {
    const engine::Address asked(address);
    const bool isForIt = engine::ToLower(asked.Host) == engine::ToLower(engine::Address(uploadUrl).Host);
    return isForIt || asked.IsOnThisMachine() ? apiKey : "";
}

int QuillopConfig::UserID(const engine::DeviceInfo& device) { return MD5Hash::GenerateInt(device.Id); }

std::string QuillopConfig::FeedBackUrl(const engine::DeviceInfo& device) const {
    return Format(ratingUrl, LanguageHelper::GetLowerCaseCode(device.Language), gameId);
}
