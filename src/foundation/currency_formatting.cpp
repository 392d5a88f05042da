/*
 * Shortens amounts by working on their decimal digits. FormatCurrency returns amounts below
 * firstShortened whole. For larger ones it builds a Decimal, cuts that to the wanted digits, and
 * takes both the text and the number from what is left, so that the two agree.
 */
#include "currency_formatting.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

constexpr double firstShortened = 100'000;
constexpr double largest = std::numeric_limits<double>::max();

// A number as decimal digits. Rounding them is exact at any size, while dividing by powers of ten is not.
struct Decimal {
    std::string Digits;
    int Exponent = 0;  // the power of ten of the first digit

    explicit Decimal(double positive) {
        char text[32];
        char* const end = std::to_chars(text, std::end(text), positive, std::chars_format::scientific).ptr;
        char* const mark = std::find(text, end, 'e');
        std::remove_copy(text, mark, std::back_inserter(Digits), '.');
        // Skips the 'e' and the sign, as from_chars accepts no plus. Amounts that get here are at
        // least 100000, so the exponent is positive.
        std::from_chars(mark + 2, end, Exponent);
    }

    void Shorten(std::size_t count, bool roundsUp) {
        const bool hasRest = Digits.size() > count;
        Digits.resize(count, '0');
        if (!hasRest || !roundsUp) return;
        Digits = std::to_string(std::stoll(Digits) + 1);
        // Rounding 999 up gives 1000, one digit too many: the exponent grows by one and the digits
        // become 100. A price of 999999 thus shows as 1.00M.
        Exponent += int(Digits.size() - count);
        Digits.resize(count);
    }

    double Value() const {
        const std::string text = Digits + 'e' + std::to_string(Exponent + 1 - int(Digits.size()));
        // Remains the result if rounding up has passed the range of double, as from_chars then
        // leaves the value alone.
        double value = largest;
        std::from_chars(text.data(), text.data() + text.size(), value);
        return value;
    }
};

std::string suffixOf(int thousands) {
    const auto& magnitudes = CurrencyFormattingService::Magnitudes;
    // At 10^15 thousands is 5, which gives 0 and "aa"; 31 gives 26 and "ba".
    const int beyondTrillions = thousands - 1 - int(magnitudes.size());
    if (beyondTrillions < 0) return magnitudes[thousands - 1];
    return {char('a' + beyondTrillions / 26), char('a' + beyondTrillions % 26)};
}

}

FormattingResult CurrencyFormattingService::FormatCurrency(double amount, int digits, bool ceil) {
    amount = std::isnan(amount) ? 0 : std::clamp(amount, -largest, largest);
    if (std::abs(amount) < firstShortened) return {std::trunc(amount), std::to_string(int(amount))};

    Decimal number(std::abs(amount));
    number.Shorten(std::clamp(digits, 1, std::numeric_limits<double>::digits10), ceil && amount > 0);

    std::string text = number.Digits;
    // Exponent 5 gives three places, as in 163K, and exponent 6 gives one, as in 1.84M.
    const std::size_t places = number.Exponent % 3 + 1;
    if (text.size() > places) text.insert(places, CurrencyFormattingService::Point);
    else text.resize(places, '0');
    return {std::copysign(number.Value(), amount), (amount < 0 ? "-" : "") + text + suffixOf(number.Exponent / 3)};
}
