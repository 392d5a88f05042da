#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/describe.hpp"

namespace engine {
class DeviceInfo;
}

// The addresses of the publisher's services. If one server has them all, its address suffices.
struct ServiceAddresses {
    std::string contentUrl = "http://127.0.0.1:8470";  // configurations and translations
    std::string uploadUrl = contentUrl + "/api/project/config/import/json";
    std::string newsUrl = contentUrl;
    std::string newsTestUrl = newsUrl;
    std::string paymentUrl = contentUrl + "/mobile/mobilepay.php";
    std::string paymentTestUrl = paymentUrl;
    std::string ratingUrl = contentUrl + "/{0}/app_feedback/{1}";
    std::string couponUrl = contentUrl;
    std::string supportUrl = contentUrl;
    std::string crossPromotionUrl = contentUrl + '/';
    std::string storeUrl = contentUrl + "/store?id=";  // the id of a package is appended
    std::string trackingUrl = contentUrl;              // the publisher's own event page
    std::string trackingTestUrl = trackingUrl;

    DESCRIBE(ServiceAddresses, (contentUrl, uploadUrl, newsUrl, newsTestUrl, paymentUrl, paymentTestUrl, ratingUrl,
                                couponUrl, supportUrl, crossPromotionUrl, storeUrl, trackingUrl, trackingTestUrl))
};

// The publisher's ids, addresses and keys. The addresses here are those of the local server; a deployment brings its
// own, and all its secrets, in a settings file that is never part of the repository.
struct QuillopConfig : ServiceAddresses {
    static QuillopConfig Load(const std::filesystem::path& file);  // the file may be missing
    // The address serves all services.
    static QuillopConfig ServedBy(const std::string& address) { return {{.contentUrl = address}}; }
    // Changes the address of all services and of the game's backend. The keys stay, but apiKey is emptied unless the
    // new server may be told it.
    void UseServer(const std::string& address);
    // What that address is told as apiKey. Whoever has it may publish configurations, so it is empty for all but this
    // machine and the host to which the deployment uploads.
    std::string KeyFor(const std::string& address) const;

    int gameId = 128;
    int serverId = 1;
    std::string version = "0.1";
    std::string packageAndroid = "com.quillop.Stonefall";
    std::string packageIOS = "com.quillop.Stonefall";
    std::string adIdAndroid = {};
    std::string adIdIOS = {};
    std::string advertiserID = {};

    bool testNews = true;

    std::string backendUrl = {};  // if set, it replaces the server of the configuration

    std::string apiKey = {};
    std::string conversionKey = {};
    std::string couponSalt = {};
    std::string newsSecret = {};
    std::string paymentSecret = {};
    std::string crossPromotionSecret = {};
    std::string supportSecret = {};
    std::string levelEventToken = {};
    std::string tutorialEventToken = {};
    std::string purchaseEventToken = {};
    std::string _attributionAppToken = {};
    std::vector<long> _attributionAppSecret = {};

    static int UserID(const engine::DeviceInfo& device);
    static std::string MakeMarketUrl(const std::string& packageID) { return "market://details?id=" + packageID; }
    std::string MarketUrl() const { return MakeMarketUrl(packageAndroid); }
    const std::string& NewsUrl(bool isTestMode) const { return isTestMode ? newsTestUrl : newsUrl; }
    const std::string& PaymentUrl(bool isTestMode) const { return isTestMode ? paymentTestUrl : paymentUrl; }
    std::string FeedBackUrl(const engine::DeviceInfo& device) const;

    DESCRIBE(QuillopConfig,
             (gameId, serverId, version, packageAndroid, packageIOS, adIdAndroid, adIdIOS, advertiserID, testNews,
              apiKey, conversionKey, couponSalt, newsSecret, paymentSecret, crossPromotionSecret, supportSecret,
              levelEventToken, tutorialEventToken, purchaseEventToken, _attributionAppToken, _attributionAppSecret),
             ServiceAddresses)
};
