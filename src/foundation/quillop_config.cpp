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
    if (engine::Address(address).Host.empty())
        throw std::invalid_argument("the address of a server is written like http://127.0.0.1:8470");
    backendUrl = address.substr(0, address.find_last_not_of('/') + 1);
    const QuillopConfig served = ServedBy(backendUrl);
    for (const auto url :
         {&QuillopConfig::contentUrl, &QuillopConfig::uploadUrl, &QuillopConfig::newsUrl, &QuillopConfig::newsTestUrl,
          &QuillopConfig::paymentUrl, &QuillopConfig::paymentTestUrl, &QuillopConfig::ratingUrl,
          &QuillopConfig::couponUrl, &QuillopConfig::supportUrl, &QuillopConfig::crossPromotionUrl,
          &QuillopConfig::storeUrl, &QuillopConfig::trackingUrl, &QuillopConfig::trackingTestUrl})
        this->*url = served.*url;
}

int QuillopConfig::UserID(const engine::DeviceInfo& device) { return MD5Hash::GenerateInt(device.Id); }

std::string QuillopConfig::FeedBackUrl(const engine::DeviceInfo& device) const {
    return Format(ratingUrl, LanguageHelper::GetLowerCaseCode(device.Language), gameId);
}
