#pragma once
#include <map>
#include <stdexcept>
#include <vector>

#include "engine/core/describe.hpp"

namespace engine {
struct Json;
class JsonReader;
class JsonWriter;
}

struct FormulaError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A text in the variable x, like "200x" or "floor(30*1.15^x)". It is parsed when it is first evaluated.
// Operators bind in the order  ^ % : / * - + > < =  and each from left to right; a sign binds before all of them.
class Formula {
public:
    Formula() = default;
    Formula(std::string text) : _text(std::move(text)) {}

    const std::string& Text() const { return _text; }
    double Evaluate(double x) const;  // throws if the text is no formula; dividing by 0 gives an infinite number or NaN

private:
    class Parser;
    struct Step {
        enum { Number, X, Unary, Binary } Kind;
        double Value = 0;
        double (*Apply)(double, double) = nullptr;
    };

    std::string _text;
    mutable std::vector<Step> _steps;  // operands come before their operator
};

void Write(engine::JsonWriter& writer, const Formula& formula);
bool Read(engine::JsonReader& reader, const engine::Json& json, Formula& formula);

// A number that grows with a level. The caller does the rounding.
struct Expression {
    Expression() = default;
    Expression(const char* formula) : expression(formula) {}

    double Evaluate(double level) const;

    Formula expression;
    std::map<int, double> overrides;            // the results at single levels
    std::map<int, Formula> overrideExpression;  // formulas that apply from a level on
    DESCRIBE(Expression, (expression, overrides, overrideExpression))
};

int ToWhole(double number);  // drops the fraction, and limits the number to the range of an int
