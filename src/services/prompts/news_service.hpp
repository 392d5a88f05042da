#pragma once
#include "engine/net/http.hpp"
#include "engine/records/json.hpp"

namespace engine {
class Preferences;
}
struct QuillopConfig;

// One news item of the publisher. Members that are missing or null in the server's answer are empty.
struct NewsItem {
    static constexpr std::size_t MaxItems = 20, MaxTextBytes = 2000;
    static std::vector<NewsItem> ListFrom(const std::string& json);  // throws a JsonError

    std::optional<std::string> Header, Body;
    std::string UrlText;  // also identifies the item in the list of hidden ones
    std::string Url, ImagePath;
};

// The request for the news of one game.
struct NewsRequest {
    NewsRequest(const QuillopConfig& config, bool isTest, int gameId, const std::string& language);

    std::string AddressWithoutHash;  // only for the log, because the hash is secret
    engine::HttpRequest Http;
};

// Loads the news of this game, and stores which items the player does not want to see again.
class NewsService : public engine::Object {
public:
    static constexpr auto dontShowAgainKey = "news_dontshowagain";

    NewsService(engine::HttpClient& http, const QuillopConfig& config, engine::Preferences& preferences)
        : _http(http), _config(config), _preferences(preferences) {}

    // Calls back with all items that are not hidden. If the request fails, this is logged, and there are no items.
    void GetNewsItems(engine::DeferredCallback<std::vector<NewsItem>> whenDone);
    void SetDontShowAgainTill(const NewsItem& item);

private:
    bool showNewsItemAllowed(const NewsItem& item) const;
    std::vector<NewsItem> allowedItemsOf(const engine::HttpAnswer& answer, const std::string& address) const;

    engine::HttpClient& _http;
    const QuillopConfig& _config;
    engine::Preferences& _preferences;
};
