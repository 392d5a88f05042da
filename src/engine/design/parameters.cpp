#include "parameters.hpp"

#include <algorithm>
#include <sstream>

namespace engine {

static bool says(const Value& value, std::string_view word) { return !value.IsQuoted && value.Text == word; }
static bool isTrue(const std::optional<Value>& value) { return value && !says(*value, "false"); }

// The result of a text like "124 * 0.5 - 4"; none for any other text.
static std::optional<double> resultOf(const std::string& text) {
    std::istringstream words(text);
    double sum = 0, term = 0, number = 0;
    if (!(words >> term) || words.eof()) return {};
    for (char sign; words >> sign;) {
        if (!(words >> number)) return {};
        if (sign == '*') term *= number;
        else if (sign == '/') term /= number;
        else if (sign == '+' || sign == '-') sum += std::exchange(term, sign == '+' ? number : -number);
        else return {};
    }
    return sum + term;
}

void Parameters::Take(const Value& user) {
    if (const Value* taken = user.Find("takes"))
        for (const auto& [name, value] : taken->Parts) _values[name] = &value;
    for (auto& [name, value] : _values)
        if (const Value* given = user.Find(name)) value = given;
}

std::optional<Value> Parameters::FillIn(const Value& value) {
    if (value.IsQuoted) return fillInText(value);
    if (const Value* condition = value.Find("if"); condition && !isTrue(FillIn(*condition))) return {};
    Value filled{value.Place, value.Text, false, value.IsList};
    for (const auto& [key, part] : value.Parts)
        if (auto own = key == "if" ? std::nullopt : FillIn(part)) filled.Parts.emplace_back(key, std::move(*own));
    return filled;
}

std::optional<Value> Parameters::fillInText(const Value& text) {
    const std::string& all = text.Text;
    if (all.starts_with("!$")) return Value{text.Place, isTrue(valueOf(all.substr(2), text)) ? "false" : "true"};
    Value filled{text.Place, "", true};
    bool hasParameters = false;
    for (auto at = all.begin(); at != all.end();) {
        const auto isLetter = [](unsigned char sign) { return std::isalpha(sign); };
        const auto end = *at == '$' ? std::find_if_not(at + 1, all.end(), isLetter) : at + 1;
        if (end == at + 1) filled.Text += *at;
        else {
            auto value = valueOf({at + 1, end}, text);
            if (!value || (at == all.begin() && end == all.end())) return value;
            filled.Text += value->Text;
            hasParameters = true;
        }
        at = end;
    }
    const auto result = hasParameters ? resultOf(filled.Text) : std::nullopt;
    return result ? Value{text.Place, (std::ostringstream() << *result).str()} : filled;
}

std::optional<Value> Parameters::valueOf(const std::string& name, const Value& user) {
    if (!_values.contains(name)) {
        _reader.Expect(user, "parameter", name, Known());
        return std::nullopt;
    }
    if (std::ranges::count(_open, name)) {
        _reader.Mistake(user, name + " is made of itself");
        return std::nullopt;
    }
    _open.push_back(name);
    auto value = FillIn(*_values.at(name));
    _open.pop_back();
    return value && says(*value, "null") ? std::nullopt : value;
}

}
