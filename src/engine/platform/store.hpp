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
    std::string PriceText;  // the price as it is written in the player's country
};

struct StorePurchase {
    std::string ProductId, TransactionId, Receipt;
    std::string Buyer;  // the player's id in the game; empty for a purchase that an older version of the game has made
};

enum class StoreResult {
    Paid,
    Cancelled,
    Failed,
    Unanswered  // unknown; if it was paid after all, it is among the unfinished purchases
};
BOOST_DESCRIBE_ENUM(StoreResult, Paid, Cancelled, Failed, Unanswered)

// Sells for real money. The store keeps every paid purchase, also over a restart, until the game confirms that the
// player has got the goods. Every answer comes once, in a later frame.
class Store {
public:
    virtual ~Store() = default;

    // The answer lists those of the products that the store sells.
    virtual void Connect(const std::vector<std::string>& productIds, Callback<std::vector<StoreProduct>> whenDone) = 0;
    virtual void Buy(const std::string& productId, const std::string& buyer,
                     Callback<StoreResult, StorePurchase> whenDone) = 0;
    virtual std::vector<StorePurchase> Unfinished() const = 0;  // includes the purchases of all buyers
    virtual void Finish(const std::string& transactionId) = 0;
};

}
