/*
 * Sends a purchase to the payment server as a signed form and reports whether it was confirmed.
 * Confirm runs as a routine that builds a request with requestFor, waits for the answer and
 * repeats this until a confirmation or the last try. The player's number is fixed in the
 * constructor and goes into each request.
 */
#include "payment_module.hpp"

#include "backend/crypto_helper.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

using namespace engine;

static constexpr auto playerIdKey = "Payment_PlayerId";

// The answer "already purchased" confirms a purchase, too: the first confirmation may have been lost, or the goods were
// not saved. The save game shows whether they were granted.
static bool isConfirmation(const HttpAnswer& answer) {
    // The body counts only if the request itself succeeded; every other answer leads to another
    // try.
    return answer.Result == HttpAnswer::Success && (answer.Body == "OK" || answer.Body == "P-M-1");
}

PaymentModule::PaymentModule(const QuillopConfig& settings, HttpClient& http, Preferences& preferences,
                             const DeviceInfo& device)
    : _settings(settings), _http(http), _playerId(preferences.GetNumber(playerIdKey, QuillopConfig::UserID(device))) {
    // The number is saved at once, so later starts use the stored one even if UserID then returns
    // another.
    preferences.SetNumber(playerIdKey, _playerId);
}

// Purchase and product are taken by value, because the routine continues after its caller has
// returned.
Routine PaymentModule::Confirm(StorePurchase purchase, StoreProduct product, Callback<bool> whenDone) {
    bool isConfirmed = false;
    for (int tried = 0; tried < Tries && !isConfirmed; ++tried) {
        // There is no wait before the first try, so three failures wait twice, 10 seconds in all
        // besides the requests.
        if (tried > 0) co_await RealSeconds(SecondsBetweenTries);
        // Each try builds a new request, with its own random text and therefore its own hash.
        const PendingAnswer answer = _http.Send(requestFor(purchase, product));
        co_await answer;
        isConfirmed = isConfirmation(*answer);
    }
    whenDone(isConfirmed);
}

HttpRequest PaymentModule::requestFor(const StorePurchase& purchase, const StoreProduct& product) const {
    using Fields = std::initializer_list<std::pair<std::string, std::string>>;
    // The order matters: the values are joined for the hash in exactly this sequence.
    const Fields signedFields = {
        {"gameId", std::to_string(_settings.gameId)}, {"serverId", std::to_string(_settings.serverId)},
        {"userId", std::to_string(_playerId)},        {"productId", purchase.ProductId},
        {"transactionId", purchase.TransactionId},    {"random", CryptoHelper::GetRandomString(32)}};
    const Fields others = {
        {"receipt", purchase.Receipt}, {"price", ToText(product.Price)}, {"currency", product.Currency}};

    std::string signedText = _settings.paymentSecret;
    // The hash covers the secret followed by the bare values, without names or separators. They
    // are not escaped here, only in the form below.
    for (const auto& [name, value] : signedFields) signedText += value;
    std::string form = "hash=" + CryptoHelper::CreateMD5(signedText);
    // Escaping keeps characters such as & or + in a receipt from being read as part of the form.
    for (const Fields& fields : {signedFields, others})
        for (const auto& [name, value] : fields) form += '&' + name + '=' + EscapeForUrl(value);
    return {_settings.PaymentUrl(IsTestMode), "POST", form, {{"Content-Type", "application/x-www-form-urlencoded"}}};
}
