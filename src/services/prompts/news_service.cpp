#include "news_service.hpp"

#include "backend/crypto_helper.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

using engine::Json;

std::vector<NewsItem> NewsItem::ListFrom(const std::string& json) {
    const Json list = Json::Parse(json);
    if (list.Kind != Json::List) throw engine::JsonError("the news are no list");
    std::vector<NewsItem> items;
    for (const auto& part : list.Parts) {
        const Json& item = part.second;
        if (item.Kind != Json::Object || !item.Find("url_text"))
            throw engine::JsonError("a news entry has no url_text");
        const auto text = [&](const char* name) -> std::optional<std::string> {
            const Json* member = item.Find(name);
            if (!member || member->Kind == Json::Null) return {};
            return member->Text.substr(0, MaxTextBytes);
        };
        items.push_back({text("heading"), text("text"), text("url_text").value_or(""), text("url").value_or(""),
                         text("img_path").value_or("")});
        if (items.size() == MaxItems) break;
    }
    return items;
}

NewsRequest::NewsRequest(const QuillopConfig& config, bool isTest, int gameId, const std::string& language) {
    constexpr auto path = "/ql_partner/public/index.php?module=API&controller=GameNews&action=getNews";
    AddressWithoutHash = config.NewsUrl(isTest) + path + Format("&game={0}&language={1}", gameId, language);
    const std::string hash = CryptoHelper::CreateMD5(config.newsSecret + std::to_string(gameId) + language);
    Http = {.Address = AddressWithoutHash + "&hash=" + hash, .MaxBytes = 1 << 20};
}

void NewsService::GetNewsItems(engine::DeferredCallback<std::vector<NewsItem>> whenDone) {
    // The language does not matter, because the items only have ids of translated texts.
    const NewsRequest request(_config, _config.testNews, _config.gameId, "de");
    _http.Send(request.Http, [self = engine::Ref(this), request, whenDone](const engine::HttpAnswer& answer) {
        if (self) whenDone(self->allowedItemsOf(answer, request.AddressWithoutHash));
    });
}

std::vector<NewsItem> NewsService::allowedItemsOf(const engine::HttpAnswer& answer, const std::string& address) const {
    if (answer.Result != engine::HttpAnswer::Success) {
        engine::LogInfo("Failed to load news. Error: " + answer.Problem);
        return {};
    }
    engine::LogInfo("NEWS form " + address + ": " + answer.Body.substr(0, 500));
    try {
        std::vector<NewsItem> items = NewsItem::ListFrom(answer.Body);
        std::erase_if(items, [this](const NewsItem& item) { return !showNewsItemAllowed(item); });
        return items;
    } catch (const engine::JsonError& error) {
        engine::LogError(std::string("The news cannot be read: ") + error.what());
        return {};
    }
}

// The stored text is empty or starts with ";". So `hidden` always contains ";;", and an item without a link text counts
// as hidden.
bool NewsService::showNewsItemAllowed(const NewsItem& item) const {
    const std::string hidden = ';' + _preferences.GetText(dontShowAgainKey) + ';';
    return hidden.find(';' + item.UrlText + ';') == hidden.npos;
}

void NewsService::SetDontShowAgainTill(const NewsItem& item) {
    if (!showNewsItemAllowed(item)) return;
    _preferences.SetText(dontShowAgainKey, _preferences.GetText(dontShowAgainKey) + ';' + item.UrlText);
    _preferences.Flush();
}
