#pragma once
#include <array>
#include <string>

struct FormattingResult {
    double FormattedNumber = 0;  // the amount that the text stands for
    std::string FormattedNumberString;
};

// Makes all amounts of the game look alike: 84250, 163K, 1.84M, 60.0T, and after the trillions aa, ab, ... az, ba, ...
struct CurrencyFormattingService {
    // Both are in the player's language. A German "Billion" is a thousand times an English one.
    static inline std::string Point = ".";  // between whole number and decimals
    static inline std::array<std::string, 4> Magnitudes{"K", "M", "B", "T"};

    // An amount of up to five digits is shown whole, a larger one with the given number of digits. The rest is cut off,
    // so that a balance never looks larger than it is. With `ceil`, as for prices, a shortened amount is rounded up.
    static FormattingResult FormatCurrency(double amount, int digits = 3, bool ceil = false);
};

inline std::string AmountText(double amount, int digits = 3) {
    return CurrencyFormattingService::FormatCurrency(amount, digits).FormattedNumberString;
}
inline std::string PriceText(double price, int digits = 3) {
    return CurrencyFormattingService::FormatCurrency(price, digits, true).FormattedNumberString;
}
