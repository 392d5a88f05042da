#include "publisher.hpp"

#include <algorithm>

#include "database.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "seeds.hpp"

namespace server {

using engine::Hash;

// The values of a coupon request that the answer repeats.
struct CouponQuery {
    std::string OS, Code, Hash, Lang;
    int ID = 0;
    DESCRIBE(CouponQuery, (OS, Code, Hash, Lang, ID))
};
struct CouponAnswer {
    std::string State, Message;
    std::map<std::string, double> Package;
    CouponQuery Values;
    DESCRIBE(CouponAnswer, (State, Message, Package, Values))
};

static std::string joined(const Fields& fields, std::initializer_list<const char*> names) {
    std::string text;
    for (const char* const name : names) text += fields.Name(name);
    return text;
}

static void checkHash(const Fields& fields, const std::string& signedText, Hash hash) {
    if (!IsSameSecret(fields.Name("hash"), engine::ToHex(HashOf(signedText, hash))))
        throw Refusal("the hash is wrong", 403);
}

// Strangers may send any number of ids, from many networks. The game repeats only recent ones. The coupons that count
// once for all are as many as the seeds have, and all stay.
static constexpr int idsKept = 1000;

Publisher::Publisher(Routes& routes, Database& database, const Clock& clock, const Seeds& seeds)
    : _database(database), _clock(clock), _seeds(seeds) {
    using enum Access;
    routes.Add("POST /mobile/mobilepay.php", Anybody, this, &Publisher::confirmPayment);
    routes.Add("GET /ql_partner/public/index.php", Anybody, this, &Publisher::getNews);
    routes.Add("GET /coupon-system/src/compare.php", Anybody, this, &Publisher::redeemCoupon);
    routes.Add("POST /crosspromo", Anybody, this, &Publisher::registerInstall);
}

bool Publisher::isFirstTime(const Call& call, const std::string& kind, const std::string& id) {
    const bool isNew = _database.Run("INSERT OR IGNORE INTO honoured (kind, id) VALUES (?, ?)", kind, id);
    if (isNew) {
        _newIds.Check(call.Sent.Network, _clock.Now());
        _database.Run("DELETE FROM honoured WHERE kind <> 'coupon' AND rowid <= (SELECT max(rowid) FROM honoured) - ?",
                      idsKept);
        _newIds.Count(call.Sent.Network, _clock.Now());
    }
    return isNew;
}

Answer Publisher::confirmPayment(const Call& call) {
    const Fields form = call.Form();
    const std::string purchase = joined(form, {"gameId", "serverId", "userId", "productId", "transactionId", "random"});
    checkHash(form, _seeds.Keys.paymentSecret + purchase, Hash::Md5);
    constexpr auto alreadyPurchased = "P-M-1";
    return {isFirstTime(call, "purchase", form.Name("transactionId")) ? "OK" : alreadyPurchased, 200, "text/plain"};
}

Answer Publisher::getNews(const Call& call) const {
    checkHash(call.Query, _seeds.Keys.newsSecret + joined(call.Query, {"game", "language"}), Hash::Md5);
    const auto game = _seeds.Publisher.PlainNews.find(call.Query.Name("game"));
    if (game == _seeds.Publisher.PlainNews.end()) return {engine::ToJson(_seeds.Publisher.News)};
    const auto news = game->second.find(call.Query.Name("language"));
    return {news == game->second.end() ? "[]" : engine::ToJson(news->second)};
}

Answer Publisher::redeemCoupon(const Call& call) {
    std::string code = call.Query.Name("code");
    checkHash(call.Query, code + '_' + _seeds.Keys.couponSalt, Hash::Md5);
    const Fields& query = call.Query;
    const CouponQuery asked{query.Text("os"), code, query.Text("hash"), query.Text("lang"),
                            query.Has("id") ? query.Count("id") : 0};
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    const auto coupon = _seeds.Publisher.Coupons.find(code);
    if (coupon == _seeds.Publisher.Coupons.end())
        return {engine::ToJson(CouponAnswer{"error", "coupon.unknown", {}, asked})};
    // The id stands for the player and the code. Every player may redeem each code once, and gets the same answer if
    // the request comes again; their save game knows which codes it has. Without an id, the code counts once for all.
    if (call.Sent.Id.empty() && !isFirstTime(call, "coupon", code))
        return {engine::ToJson(CouponAnswer{"warning", "coupon.used", {}, asked})};
    return {engine::ToJson(CouponAnswer{"success", "", coupon->second, asked})};
}

Answer Publisher::registerInstall(const Call& call) {
    const Fields form = call.Form();
    if (form.Name("mode") != "registerinstall") throw Refusal("there is no such mode");
    checkHash(form, joined(form, {"userId", "gameId", "targetId"}) + _seeds.Keys.crossPromotionSecret, Hash::Sha1);
    const bool isNew = isFirstTime(call, "install", form.Name("userId") + ' ' + form.Name("targetId"));
    return {isNew ? R"({"status":"OK"})" : R"({"status":"ALREADY_INSTALLED"})"};
}

}
