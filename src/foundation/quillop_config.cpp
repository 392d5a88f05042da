#include "quillop_config.hpp"

#include "engine/net/address.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "language_helper.hpp"
#include "text_tools.hpp"

QuillopConfig QuillopConfig::Load(const std::filesystem::path& file) try {
    if (!std::filesystem::exists(file)) return {};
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
    // Whoever has the project's key may publish configurations. It is for the server to which the deployment uploads.
    if (!server.IsOnThisMachine() && server.Host != engine::Address(uploadUrl).Host) apiKey.clear();
    backendUrl = address.substr(0, address.find_last_not_of('/') + 1);
    static_cast<ServiceAddresses&>(*this) = {.contentUrl = backendUrl};
}

int QuillopConfig::UserID(const engine::DeviceInfo& device) { return MD5Hash::GenerateInt(device.Id); }

std::string QuillopConfig::FeedBackUrl(const engine::DeviceInfo& device) const {
    return Format(ratingUrl, LanguageHelper::GetLowerCaseCode(device.Language), gameId);
}
