#include "quillop_config.hpp"

#include <fstream>

#include "engine/device_info.hpp"
#include "engine/record_members.hpp"
#include "text_tools.hpp"

QuillopConfig QuillopConfig::Load(const std::filesystem::path& file) try {
    if (!std::filesystem::exists(file)) return {};
    std::ifstream stream(file);
    return engine::FromJson<QuillopConfig>(std::string(std::istreambuf_iterator<char>(stream), {}));
} catch (const engine::JsonError& error) {
    throw engine::JsonError(file.string() + ": " + error.what());
}

int QuillopConfig::UserID(const engine::DeviceInfo& device) { return MD5Hash::GenerateInt(device.Id); }

std::string QuillopConfig::FeedBackUrl(const engine::DeviceInfo& device) const {
    return Format(ratingUrl, device.Language.size() == 2 ? device.Language : "en", gameId);
}
