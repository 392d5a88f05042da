#include "foundation/currency_formatting.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

TEST(Amounts, AreCutOffOrRoundedUpExactlyAtAnySize) {
    const struct {
        double Amount;
        int Digits;
        const char *Cut, *Up;
    } cases[] = {{0, 3, "0", "0"},
                 {-0.5, 3, "0", "0"},
                 {84250.9, 3, "84250", "84250"},
                 {99999.9, 3, "99999", "99999"},
                 {100000, 3, "100K", "100K"},
                 {163001, 3, "163K", "164K"},
                 {163001, 2, "160K", "170K"},
                 {163001, 5, "163.00K", "163.01K"},
                 {999001, 3, "999K", "1.00M"},
                 {1.15e6, 3, "1.15M", "1.15M"},
                 {-1849999, 3, "-1.84M", "-1.84M"},
                 {6e13, 3, "60.0T", "60.0T"},
                 {1e15 - 1, 3, "999T", "1.00aa"},
                 {1e23, 3, "100ac", "100ac"},
                 {std::nextafter(1e90, 0), 3, "999ay", "1.00az"},
                 {4.35e93, 3, "4.35ba", "4.35ba"},
                 {INFINITY, 3, "179dt", "180dt"},
                 {NAN, 3, "0", "0"}};
    for (const auto& [amount, digits, cut, up] : cases) {
        EXPECT_EQ(CurrencyFormattingService::FormatCurrency(amount, digits, false).FormattedNumberString, cut);
        EXPECT_EQ(CurrencyFormattingService::FormatCurrency(amount, digits, true).FormattedNumberString, up);
    }
    EXPECT_EQ(CurrencyFormattingService::FormatCurrency(1849999).FormattedNumber, 1840000);
}

TEST(Amounts, ChangeTheirSuffixExactlyAtEachThousand) {
    std::set<std::string> seen = {"K"};
    std::string suffix = "K";
    for (int exponent = 6; exponent <= 306; exponent += 3) {
        const double edge = std::stod("1e" + std::to_string(exponent)), below = std::nextafter(edge, 0);
        EXPECT_EQ(AmountText(below), "999" + suffix);
        suffix = AmountText(edge).substr(4);
        for (const std::string& text : {AmountText(edge), PriceText(edge), PriceText(below)})
            EXPECT_EQ(text, "1.00" + suffix);
        EXPECT_TRUE(seen.insert(suffix).second) << suffix;
    }
}
