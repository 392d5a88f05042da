/*
 * Matches a request's method and path to a registered route, checks the caller's token, and hands
 * a Call to the route's handler by way of the answer store. Admit runs the lookup and the rights
 * check on the head alone, and Respond repeats both once the request is there. Handlers read their
 * input through Fields, which wraps one JSON object whether the values came from a body, a form or
 * the query, and they build their answer with Reply. Unfit input ends in a Refusal, which carries
 * the HTTP status.
 */
#include "routes.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/records/hashes.hpp"
#include "engine/records/utf8.hpp"
#include "idempotency_store.hpp"
#include "tokens.hpp"

namespace server {

using engine::Json;

// Keeps empty parts, so n separators give n + 1 parts: "a,,b" becomes "a", "" and "b", and an
// empty text gives one empty part.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts(1);
    for (const char letter : text) {
        if (letter == separator) parts.emplace_back();
        else parts.back() += letter;
    }
    return parts;
}

std::string NameToShow(std::string_view name) {
    // A name that was chosen from the wheels consists of the ids of two texts.
    int letters = name.starts_with("account.wheel.") ? 64 : 40;
    std::string_view rest = name;
    // Counts whole characters rather than bytes, so that the cut never falls inside a UTF-8
    // sequence.
    for (; letters > 0 && !rest.empty(); --letters) engine::TakeCharacter(rest);
    return std::string(name.substr(0, name.size() - rest.size()));
}

// Where a comparison of hashes stops does not tell how many leading characters of the texts agree.
bool IsSameSecret(std::string_view one, std::string_view other) {
    return HashOf(one, engine::Hash::Sha256) == HashOf(other, engine::Hash::Sha256);
}

static std::string unescaped(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A plus is replaced before escapes are decoded, so %2B still yields a real plus:
        // "a%2Bb+c" becomes "a+b c".
        unsigned char letter = text[i] == '+' ? ' ' : text[i];
        if (letter == '%') {
            const std::string_view digits = text.substr(i + 1, 2);
            const char* const end = std::from_chars(digits.begin(), digits.end(), letter, 16).ptr;
            // Catches both a text that ends too early, like "%4", and characters that are no hex
            // digits.
            if (end - digits.begin() != 2) throw Refusal("a % needs two digits");
            i += 2;
        }
        plain += char(letter);
    }
    return plain;
}

[[noreturn]] static void refuse(std::string_view name, const std::string& problem) {
    throw Refusal(std::string(name) + ' ' + problem);
}

Fields::Fields(Json object) : _object(std::move(object)) {
    if (_object.Kind != Json::Object) throw Refusal("an object is needed");
}

Json ParseShort(std::string_view text) {
    constexpr int maxValues = 10'000;
    // One for the outermost value, and one more for each comma or opening bracket outside strings:
    // [1,2] counts 3. An empty array or object counts one too many, which does no harm to a limit.
    int values = 1;
    bool isInString = false;
    for (std::size_t i = 0; i < text.size() && values <= maxValues; ++i) {
        // Skips the escaped character, so that \" does not seem to end the string.
        if (text[i] == '\\') ++i;
        else if (text[i] == '"') isInString = !isInString;
        else if (!isInString && (text[i] == ',' || text[i] == '[' || text[i] == '{')) ++values;
    }
    if (values > maxValues) throw engine::JsonError("there are too many values");
    return Json::Parse(text);
}

Fields Fields::FromJson(std::string_view text) {
    try {
        // Only parse errors are translated below. Valid JSON that is no object, like [1], already
        // gets its Refusal from the constructor.
        return Fields(ParseShort(text));
    } catch (const engine::JsonError& error) {
        throw Refusal(std::string("this is no JSON: ") + error.what());
    }
}

Fields Fields::FromForm(std::string_view text) {
    if (std::ranges::count(text, '&') > 100) throw Refusal("there are too many fields");
    Json object{Json::Object};
    // Splits before unescaping, so that an escaped & or = stays part of its value: "a=1%262&b=3"
    // gives a = "1&2". Parts without = are dropped, and thus an empty query gives no fields.
    for (const std::string& field : Split(text, '&'))
        if (const std::size_t sign = field.find('='); sign != field.npos)
            object.Parts.emplace_back(unescaped(field.substr(0, sign)),
                                      Json{Json::String, unescaped(field.substr(sign + 1))});
    return Fields(std::move(object));
}

bool Fields::Has(std::string_view name) const {
    const Json* const value = _object.Find(name);
    return value && value->Kind != Json::Null;
}

// The reference points into this object, so the Fields must outlive it.
const Json& Fields::Any(std::string_view name) const {
    if (!Has(name)) refuse(name, "is missing");
    return *_object.Find(name);
}

std::string Fields::Text(std::string_view name, std::size_t longest) const {
    if (!Has(name)) return "";
    const Json& value = Any(name);
    if (value.Kind != Json::String) refuse(name, "must be a text");
    if (value.Text.size() > longest) refuse(name, "is too long");
    return value.Text;
}

std::string Fields::Name(std::string_view name) const {
    const std::string text = Text(name);
    if (text.empty()) refuse(name, "is missing");
    return text;
}

std::string Fields::Line(std::string_view name, std::size_t longest) const {
    const std::string text = Text(name, longest);
    for (std::string_view rest = text; !rest.empty();)
        if (engine::IsControl(engine::TakeCharacter(rest))) refuse(name, "must not contain control characters");
    return text;
}

double Fields::Number(std::string_view name) const {
    // Does not look at the kind, because values from a form or query are strings even when they
    // hold numbers.
    std::string digits = Any(name).Text;
    std::ranges::replace(digits, ',', '.');  // some devices write fractions with a comma
    double number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The whole text must be used up, so "12a" is refused. from_chars also accepts "inf" and
    // "nan", hence the check for finite numbers.
    if (error != std::errc() || end != digits.data() + digits.size() || !std::isfinite(number))
        refuse(name, "must be a number");
    return number;
}

int Fields::Count(std::string_view name, int max) const {
    const double number = Number(name);
    // Checked before the cast, which would be undefined for a number outside the range of int. 3.0
    // passes, 2.5 does not.
    if (number < 0 || number > max || number != std::floor(number))
        refuse(name, "must be a whole number from 0 to " + std::to_string(max));
    return int(number);
}

Reply::Reply(bool success) {
    _writer.Open('{');
    With("success", success);
}

// The text goes in as it is, so it must be valid JSON already. Saves::load parses its text first
// for this reason.
Reply& Reply::WithJson(std::string_view name, std::string_view json) {
    _writer.Name(name);
    _writer.Token(json);
    return *this;
}

// Closes the object that the constructor opened, so convert a Reply once, after the last With.
Reply::operator Answer() {
    _writer.Close('}');
    return {_writer.Finish()};
}

Answer Answer::Failure(unsigned status, std::string_view reason) {
    Answer answer = Reply(false).With("error", std::string(reason));
    answer.Status = status;
    return answer;
}

void Routes::Add(std::string route, Access access, Handler handler) {
    _routes.push_back({std::move(route), access, std::move(handler)});
}

// The texts that stand for each * of the pattern. None if the rest differs from the pattern.
static std::optional<std::vector<std::string>> match(std::string_view pattern, std::string_view asked) {
    std::vector<std::string> blanks;
    for (const char letter : pattern) {
        const std::size_t length = letter == '*' ? std::min(asked.find('/'), asked.size()) : 1;
        if (letter == '*') blanks.emplace_back(asked.substr(0, length));
        else if (!asked.starts_with(letter)) return {};
        asked.remove_prefix(length);
    }
    if (!asked.empty()) return {};
    return blanks;
}

// The first match in the order of Add wins, so add a specific route before one whose * covers it
// too. The returned reference points into _routes, and a later Add may invalidate it.
std::pair<const Routes::Route&, std::vector<std::string>> Routes::find(const Request& request) const {
    const std::string asked = request.Method + ' ' + request.Target.substr(0, request.Target.find('?'));
    for (const Route& route : _routes)
        if (const auto blanks = match(route.Pattern, asked)) return {route, *blanks};
    throw Refusal("there is no such path", 404);
}

Answer Routes::Respond(const Request& request) const {
    const auto [route, blanks] = find(request);
    const std::size_t mark = request.Target.find('?');
    const std::string query = mark == std::string::npos ? "" : request.Target.substr(mark + 1);
    const Call call{request, blanks, Fields::FromForm(query), callerOf(request, route.Needs)};
    return _answers.RespondOnce(call, route.Respond);
}

Admission Routes::Admit(const Request& head) const {
    // Enough for a configuration; only a caller with a token may send more.
    constexpr std::size_t maxBytesWithoutToken = 2 << 20;
    const Access needs = find(head).first.Needs;
    // The limit depends on the route, not on the caller: a token does not raise it where anybody
    // may call.
    return {{}, callerOf(head, needs), needs == Access::Anybody ? maxBytesWithoutToken : MaxBodyBytes};
}

std::string Routes::callerOf(const Request& request, Access needs) const {
    if (needs == Access::Anybody) return "";
    const Tokens::Bearer bearer = _tokens.Check(request.Authorization);
    // Administrators also pass where a Player is needed, since nothing but this line looks at the
    // flag.
    if (needs == Access::Administrator && !bearer.IsAdministrator)
        throw Refusal("only administrators may do this", 403);
    return bearer.UserId;
}

}
