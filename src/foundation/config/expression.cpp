/*
 * Turns the text of a formula into steps in postfix order and runs these on a small stack of
 * numbers. Formula::Evaluate lets the Parser do its work once and keeps the steps for later calls.
 * The Parser descends through the operators by precedence and adds each operator after its
 * operands. It also counts how high the stack will get, so Evaluate can use an array of fixed size
 * without checking. Expression stands above this and picks the fixed result or the formula that
 * applies at a level.
 */
#include "expression.hpp"

#include <algorithm>
#include <charconv>
#include <climits>
#include <cmath>

#include "engine/records/record_members.hpp"

namespace {

using Operation = double (*)(double, double);

constexpr int deepest = 32;  // the most brackets within brackets, and the most values that wait for their operator

// The index of a row in the table is the rank that Parser::chain works with, so moving a row
// changes the value of formulas. As ':' stands after '/', 8/4:2 is 8/(4:2) = 4.
struct Operator {
    char Sign;
    Operation Apply;
};
// Operators by their precedence, the lowest first.
constexpr Operator operators[] = {
    {'=', [](double a, double b) { return double(std::abs(a - b) < 1e-8); }},
    {'<', [](double a, double b) { return double(a < b); }},
    {'>', [](double a, double b) { return double(a > b); }},
    {'+', [](double a, double b) { return a + b; }},
    {'-', [](double a, double b) { return a - b; }},
    {'*', [](double a, double b) { return a * b; }},
    {'/', [](double a, double b) { return a / b; }},
    {':', [](double a, double b) { return a / b; }},
    {'%', std::fmod},
    {'^', std::pow},
};

// Gives a function of one argument the signature of two, so that a Step needs only one type of
// pointer. The second argument is ignored.
template <double (*Function)(double)> double ofOne(double a, double) { return Function(a); }

struct Function {
    std::string_view Name;
    int Arguments;
    Operation Apply;
};
// Found by name and number of arguments together, which is why log can have two rows. rem rounds
// the quotient to the nearest whole number, so rem(5,3) is -1, while 5%3 is 2. round takes halves
// to the even neighbour in the usual rounding mode: round(2.5) is 2.
constexpr Function functions[] = {
    {"abs", 1, ofOne<std::fabs>},
    {"sign", 1, [](double a, double) { return double((a > 0) - (a < 0)); }},
    {"floor", 1, ofOne<std::floor>},
    {"ceil", 1, ofOne<std::ceil>},
    {"ceiling", 1, ofOne<std::ceil>},
    {"round", 1, ofOne<std::nearbyint>},
    {"truncate", 1, ofOne<std::trunc>},
    {"rem", 2, std::remainder},
    {"sqrt", 1, ofOne<std::sqrt>},
    {"root", 2, [](double a, double n) { return std::pow(a, 1 / n); }},
    {"pow", 2, std::pow},
    {"exp", 1, ofOne<std::exp>},
    {"ln", 1, ofOne<std::log>},
    {"log", 1, ofOne<std::log10>},
    {"log", 2, [](double a, double base) { return std::log(a) / std::log(base); }},
    {"cos", 1, ofOne<std::cos>},
    {"sin", 1, ofOne<std::sin>},
    {"tan", 1, ofOne<std::tan>},
    {"cosh", 1, ofOne<std::cosh>},
    {"sinh", 1, ofOne<std::sinh>},
    {"tanh", 1, ofOne<std::tanh>},
    {"acos", 1, ofOne<std::acos>},
    {"asin", 1, ofOne<std::asin>},
    {"atan", 1, ofOne<std::atan>},
    {"arccos", 1, ofOne<std::acos>},
    {"arcsin", 1, ofOne<std::asin>},
    {"arctan", 1, ofOne<std::atan>},
};

// The point counts as a digit so that a number may begin with it, as in .5.
bool isDigit(char letter) { return (letter >= '0' && letter <= '9') || letter == '.'; }
bool isLetter(char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); }
bool isSign(char letter) { return letter == '+' || letter == '-'; }

}

// Reads _rest from the left and keeps only views, so the text must outlive it. Any error throws
// out of Parse, so the caller gets either all steps or none.
class Formula::Parser {
public:
    explicit Parser(std::string_view text) : _whole(text), _rest(text) {}

    std::vector<Step> Parse() {
        chain(0);
        peek();
        // Something is left over when no operator could take it, as in "x 2" or "x)".
        if (!_rest.empty()) fail("an operator is needed");
        return std::move(_steps);
    }

private:
    // Parses operands that are joined by operators of this precedence.
    void chain(std::size_t rank) {
        // Behind the last operator only a single operand remains.
        if (rank == std::size(operators)) return signedValue();
        chain(rank + 1);
        // The loop makes operators of one rank bind from the left: 2^3^2 is (2^3)^2 = 64.
        while (takeOperator(operators[rank].Sign)) {
            chain(rank + 1);
            add({Step::Binary, 0, operators[rank].Apply});
        }
    }

    bool takeOperator(char sign) {
        // A number directly before a letter is multiplied, as in 200x.
        if (sign == '*' && _isAfterNumber && isLetter(peek())) return true;
        if (!isSign(sign)) return take(sign);
        // takeSigns consumes what it reads, so a run that means the other sign has to be put back.
        // In 5--2 the rank of '-' is asked first and declines; the rank of '+' then finds the same
        // "--" and adds.
        const std::string_view before = _rest;
        if (isSign(peek()) && takeSigns() == sign) return true;
        _rest = before;
        return false;
    }

    // Reads several signs in a row as one: "--" is "+".
    char takeSigns() {
        bool isMinus = false;
        for (; isSign(peek()); _rest.remove_prefix(1)) isMinus ^= _rest[0] == '-';
        return isMinus ? '-' : '+';
    }

    void signedValue() {
        // Every bracket and every argument passes through here again, so this count limits the
        // recursion.
        if (++_depth > deepest) fail("there are too many brackets within brackets");
        const char sign = takeSigns();
        const bool isNumber = isDigit(peek());
        // A bracket is read as a list of arguments that must hold exactly one, so () and (1,2) are
        // refused.
        if (isNumber) number();
        else if (isLetter(peek())) name();
        else if (peek() != '(' || arguments() != 1) fail("a value is needed");
        // The sign is applied before any operator sees the operand, so -2^2 is 4.
        if (sign == '-') add({Step::Unary, 0, [](double a, double) { return -a; }});
        // Set last, because operands inside brackets have set it for themselves. 2x is a product,
        // but (2)x is not.
        _isAfterNumber = isNumber;
        --_depth;
    }

    void number() {
        double value = 0;
        // Takes the longest number it can: 1e3 is 1000, whereas in 2exp(x) the e is left for the
        // name.
        const auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), value);
        if (error != std::errc()) fail("this is no usable number");
        _rest.remove_prefix(end - _rest.data());
        add({Step::Number, value});
    }

    void name() {
        const std::string name(_rest.begin(), std::ranges::find_if_not(_rest, isLetter));
        // Checked before the name is consumed, so the reported column is where the name begins.
        if (name != "x" && std::ranges::count(functions, name, &Function::Name) == 0)
            fail("there is no function " + name);
        _rest.remove_prefix(name.size());
        if (name == "x") return add({Step::X});

        const std::size_t stepsBefore = _steps.size();
        const int count = arguments();
        for (const Function& function : functions)
            if (function.Name == name && function.Arguments == count)
                return add({count == 1 ? Step::Unary : Step::Binary, 0, function.Apply});
        if (name != "log") fail(name + " takes another number of arguments");
        // A log with neither one nor two arguments counts as 0. The steps of its arguments are
        // dropped, and with them the value that each would have left on the stack.
        _steps.resize(stepsBefore);
        _waiting -= count;
        add({Step::Number, 0});
    }

    // Returns how many arguments there were; each leaves one value on the stack.
    int arguments() {
        if (!take('(')) fail("an opening bracket is needed");
        if (take(')')) return 0;
        int count = 0;
        do {
            chain(0);
            ++count;
        } while (take(','));
        if (!take(')')) fail("a closing bracket is needed");
        return count;
    }

    // _waiting follows the height of the stack in Evaluate: a number or x adds a value, a binary
    // step turns two into one. For 200x+1 it goes 1, 2, 1, 2, 1.
    void add(Step step) {
        if (step.Kind != Step::Unary) _waiting += step.Kind == Step::Binary ? -1 : 1;
        if (_waiting > deepest) fail("too many values wait for their operator");
        _steps.push_back(step);
    }

    // Skips blanks, and gives '\0' at the end, which matches no sign, digit or letter.
    char peek() {
        while (_rest.starts_with(' ')) _rest.remove_prefix(1);
        return _rest.empty() ? '\0' : _rest[0];
    }
    bool take(char sign) {
        if (peek() != sign) return false;
        _rest.remove_prefix(1);
        return true;
    }

    // The column counts from 1 and points to the first character not yet consumed.
    [[noreturn]] void fail(const std::string& problem) const {
        throw FormulaError('"' + std::string(_whole.substr(0, 80)) + "\", column " +
                           std::to_string(_whole.size() - _rest.size() + 1) + ": " + problem);
    }

    const std::string_view _whole;
    std::string_view _rest;
    std::vector<Step> _steps;
    int _depth = 0, _waiting = 0;
    bool _isAfterNumber = false;
};

double Formula::Evaluate(double x) const {
    // A parsed formula has at least one step, so no steps means not parsed yet. If parsing throws,
    // they stay empty and the next call throws again.
    if (_steps.empty()) _steps = Parser(_text).Parse();
    // Slot 0 lies below the first value, which leaves room for as many values as add() admits.
    double values[deepest + 1];
    double* last = values;
    *last = 0;
    for (const Step& step : _steps) {
        if (step.Kind == Step::Number) *++last = step.Value;
        else if (step.Kind == Step::X) *++last = x;
        else if (step.Kind == Step::Unary) *last = step.Apply(*last, 0);
        else {
            // The right operand is on top. For 2x at x = 5 the stack holds 2 and 5, and 10
            // replaces the 2.
            --last;
            *last = step.Apply(last[0], last[1]);
        }
    }
    return *last;
}

void Write(engine::JsonWriter& writer, const Formula& formula) { writer.String(formula.Text()); }

// Does not check the syntax: a wrong text throws only when it is evaluated. The assignment also
// discards the steps of the previous text.
bool Read(engine::JsonReader& reader, const engine::Json& json, Formula& formula) {
    std::string text;
    if (!Read(reader, json, text)) return false;
    formula = std::move(text);
    return true;
}

// A result for the single level wins over any formula. Otherwise the formula with the highest
// starting level not above this one applies: with entries at 10 and 20, level 15 uses the one at
// 10, and level 9 the general expression. The lookup uses the whole level, the formula the level
// with its fraction.
double Expression::Evaluate(double level) const {
    const int key = ToWhole(level);
    if (const auto exact = overrides.find(key); exact != overrides.end()) return exact->second;
    const auto above = overrideExpression.upper_bound(key);
    return (above == overrideExpression.begin() ? expression : std::prev(above)->second).Evaluate(level);
}

// NaN is caught first, since clamp would pass it on and its conversion to int is undefined. 3e9
// becomes INT_MAX.
int ToWhole(double number) { return std::isnan(number) ? 0 : int(std::clamp<double>(number, INT_MIN, INT_MAX)); }
