#pragma once
#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"

namespace engine {

struct StoreProduct {
    std::string Id;
    double Price = 0;
    std::string Currency;   // "EUR"
    std::string PriceText;  // as the player's country writes it
};

struct StorePurchase {
    std::string ProductId, TransactionId, Receipt;
};

enum class StoreResult {
    Paid,
    Cancelled,
    Failed,
    Unanswered  // if it was paid after all, it is among the unfinished purchases
};
BOOST_DESCRIBE_ENUM(StoreResult, Paid, Cancelled, Failed, Unanswered)

// Where the player pays real money. The store keeps what was paid, also over a restart, until the game says that the
// goods have arrived. Every answer comes once, in a later frame.
class Store {
public:
    virtual ~Store() = default;

    // Answers with those of the products that it sells.
    virtual void Connect(const std::vector<std::string>& productIds, Callback<std::vector<StoreProduct>> whenDone) = 0;
    virtual void Buy(const std::string& productId, Callback<StoreResult, StorePurchase> whenDone) = 0;
    virtual std::vector<StorePurchase> Unfinished() const = 0;
    virtual void Finish(const std::string& transactionId) = 0;
};

}
