#pragma once
#include <string>

struct FormattingResult {
    double FormattedNumber = 0;  // the amount that the text stands for
    std::string FormattedNumberString;
};

// Makes all amounts of the game look alike: 84250, 163K, 1.84M, 60.0T, and after the trillions aa, ab, ... az, ba, ...
struct CurrencyFormattingService {
    // Up to five places an amount is whole, beyond it has so many digits. The rest is cut off, so that a stock never
    // looks larger than it is. A shortened price is rounded up, so that it never looks smaller.
    static FormattingResult FormatCurrency(double amount, int digits = 3, bool ceil = false);
};

inline std::string AmountText(double amount, int digits = 3) {
    return CurrencyFormattingService::FormatCurrency(amount, digits).FormattedNumberString;
}
inline std::string PriceText(double price, int digits = 3) {
    return CurrencyFormattingService::FormatCurrency(price, digits, true).FormattedNumberString;
}
