#include <gmock/gmock.h>

#include <cmath>

#include "foundation/config/expression.hpp"

static std::string repeated(const std::string& part, int times) {
    std::string text;
    while (times--) text += part;
    return text;
}

TEST(Formula, FollowsItsGrammar) {
    const std::pair<std::string, double> atThree[] = {
        {"x*50 - 150", 0},
        {"400*2^x", 3200},
        {"200x", 600},
        {"2x^2", 18},
        {"0.5 x", 1.5},
        {"1e3+.5", 1000.5},
        {"(1000*(x-1)^5+350) * 2", 64700},
        // The precedence of operators, and their order from left to right.
        {"2^3^2", 64},
        {"8/2:2", 8},
        {"8/2/2", 2},
        {"2*7%4", 6},
        {"10-2-3", 5},
        {"10-2+3", 11},
        {"1+2>2", 1},
        {"1<2>3", 0},
        {"(1 > 2) + (3 = 3)", 1},
        {"0.1+0.2=0.3", 1},
        // These formulas have signs before their numbers.
        {"-x", -3},
        {"-7%4", -3},
        {"2^-1", 0.5},
        {"2*-x", -6},
        {"x+-2^2", -1},
        {"x-+2", 1},
        {"x--2^2", 7},
        // These formulas call functions.
        {"round(2.5)", 2},
        {"round(x+0.5)", 4},
        {"floor(-0.5)", -1},
        {"ceil(0.1)+ceiling(0.1)", 2},
        {"truncate(-1.7)", -1},
        {"abs(-x)*sign(-x)", -3},
        {"pow(2,x)", 8},
        {"root(27,x)", 3},
        {"sqrt(x^2)", 3},
        {"rem(5,x)", -1},
        {"log(1000)", 3},
        {"log(8,2)", 3},
        {"1+log(1,2,x)", 1},
        {"ln(exp(x))", 3},
        {"arcsin(sin(0.5))+acos(cos(1))+atan(tan(0.25))", 1.75},
        {"cosh(x)^2-sinh(x)^2+tanh(0)", 1},
        {repeated("x+", 100'000) + "0", 300'000},
    };
    for (const auto& [text, expected] : atThree) EXPECT_NEAR(Formula(text).Evaluate(3), expected, 1e-9) << text;
    EXPECT_TRUE(std::isinf(Formula("1/x").Evaluate(0)));
}

TEST(Formula, TellsWhatIsWrongWhenItIsEvaluated) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "a value is needed"},
        {"2*", "column 3: a value is needed"},
        {"2*pi", "column 3: there is no function pi"},
        {"(x+1", "a closing bracket is needed"},
        {"x+1)", "column 4: an operator is needed"},
        {"1,5*x", "an operator is needed"},
        {"pow(2)", "another number of arguments"},
        {"1e999", "no usable number"},
        {repeated("(", 100'000), "too many brackets"},
        {repeated("1=1<1>1+1-1*(", 20) + "1" + repeated(")", 20), "too many values"},
    };
    for (const auto& [text, problem] : cases) {
        const Formula formula(text);
        EXPECT_THAT([&] { formula.Evaluate(1); }, testing::ThrowsMessage<FormulaError>(testing::HasSubstr(problem)));
    }
}

TEST(Expression, TakesAnExactValueThenTheLatestFormulaThenItsOwn) {
    Expression expression = "x*2";
    expression.overrides = {{0, 7}, {5, 100}, {20, -1}};
    expression.overrideExpression = {{10, Formula("x")}, {20, Formula("3x")}};
    const std::pair<double, double> cases[] = {{-0.5, 7},    {4.99, 9.98}, {5.7, 100}, {9, 18},     {10, 10},
                                               {19.5, 19.5}, {20, -1},     {25, 75},   {1e12, 3e12}};
    for (const auto& [level, expected] : cases) EXPECT_DOUBLE_EQ(expression.Evaluate(level), expected) << level;
}
