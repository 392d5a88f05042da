#pragma once
#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/describe.hpp"

BOOST_DEFINE_ENUM_CLASS(SoftCurrency, Money, Glory)

// The sum, limited to finite numbers of at least 0.
inline double SaturatedSum(double stock, double amount) {
    return std::isnan(amount) ? stock : std::clamp(stock + amount, 0.0, std::numeric_limits<double>::max());
}

// Whether the stock suffices. A price that is negative or not finite cannot be paid.
inline bool Covers(double stock, double price) { return std::isfinite(price) && price >= 0 && stock >= price; }

// An amount of Money and an amount of Glory.
struct CurrencyAmounts {
    double Money = 0;
    double Glory = 0;

    double& operator[](SoftCurrency currency) { return currency == SoftCurrency::Money ? Money : Glory; }
    double operator[](SoftCurrency currency) const { return currency == SoftCurrency::Money ? Money : Glory; }
    CurrencyAmounts operator*(double factor) const {
        return {SaturatedSum(0, Money * factor), SaturatedSum(0, Glory * factor)};
    }
    void operator+=(const CurrencyAmounts& more) {
        Money = SaturatedSum(Money, more.Money);
        Glory = SaturatedSum(Glory, more.Glory);
    }
    bool IsEmpty() const { return Money == 0 && Glory == 0; }

    DESCRIBE(CurrencyAmounts, (Money, Glory))
};
