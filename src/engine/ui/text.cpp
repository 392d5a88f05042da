#include "text.hpp"

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/records/utf8.hpp"

namespace engine {

static constexpr float MinScale = 0.8f, MinScaleOfWord = 0.6f, ScaleStep = 0.05f;
static constexpr float Tolerance = 0.5f;  // canvas units by which a text may be too wide, as widths are rounded
static constexpr float Unlimited = std::numeric_limits<float>::max();

// A tag like  <name=value>  or  </name>  at the beginning of a text.
struct Tag {
    std::string_view Name, Value;
    std::size_t Length = 0;  // 0: there is no tag

    static Tag At(std::string_view text) {
        const std::size_t end = text.find('>');
        if (!text.starts_with('<') || end == text.npos) return {};
        const std::string_view inside = text.substr(1, end - 1);
        const std::size_t equals = std::min(inside.find('='), inside.size());
        return {inside.substr(0, equals), inside.substr(std::min(equals + 1, inside.size())), end + 1};
    }
};

static std::optional<Colour> colourOf(std::string_view name, const TextMarkup& markup) {
    if (const auto known = markup.Colours.find(std::string(name)); known != markup.Colours.end()) return known->second;
    return ColourOf(name);
}

static const SpriteName* iconOf(std::string_view number, const TextMarkup& markup) {
    int code = -1;
    std::from_chars(number.data(), number.data() + number.size(), code);
    const auto known = markup.Icons.find(code);
    return known == markup.Icons.end() ? nullptr : &known->second;
}

static bool isGap(const TextLayout::Sign& sign) { return sign.Character == ' ' || sign.Character == '\n'; }

TextLayout::TextLayout(Letters& letters, const std::string& text, const TextStyle& style)
    : _size(style.Size), _lineHeight(style.LineHeight), _isWrapped(style.IsWrapped) {
    if (!style.Font) return;
    const TextMarkup* markup = style.Markup.Get();
    std::vector<std::optional<Colour>> fills{std::nullopt};
    std::size_t start = 0;  // start of the part that is not written yet
    const auto writeUpTo = [&](std::size_t end) {
        write(letters, *style.Font, std::string_view(text).substr(start, end - start), start, fills.back());
    };
    for (std::size_t place = markup ? text.find('<') : text.npos; place != text.npos; place = text.find('<', place)) {
        const Tag tag = Tag::At(std::string_view(text).substr(place));
        const auto colour = tag.Name == "color" ? colourOf(tag.Value, *markup) : std::nullopt;
        const SpriteName* icon = tag.Name == "sprite" ? iconOf(tag.Value, *markup) : nullptr;
        const bool isEnd = tag.Name == "/color" && fills.size() > 1;
        if (!colour && !icon && !isEnd) {
            ++place;  // this < is an ordinary character
            continue;
        }
        writeUpTo(place);
        if (colour) fills.push_back(colour);
        if (isEnd) fills.pop_back();
        if (icon) _signs.push_back({{.Byte = place, .Advance = IconSize}, U'\uFFFC', {}, *icon});
        start = place += tag.Length;
    }
    writeUpTo(text.size());
    breakLines(Unlimited);
}

void TextLayout::write(Letters& letters, const Font& font, std::string_view text, std::size_t start,
                       const std::optional<Colour>& fill) {
    for (Letter& letter : letters.Write(font, text)) {
        std::string_view rest = text.substr(letter.Byte);
        const char32_t character = TakeCharacter(rest);
        letter.Byte += start;
        if (character == '\n') letter.Advance = 0;
        _signs.push_back({letter, character, fill});
    }
}

// If the last line is a single word, the word before it moves there, too, unless that leaves a single word behind.
static void fillLastLine(const std::vector<TextLayout::Sign>& signs, std::vector<TextLayout::Line>& lines,
                         float letterSize, float room) {
    if (lines.size() < 2) return;
    TextLayout::Line &above = lines[lines.size() - 2], &last = lines.back();
    const auto gaps = [&](const TextLayout::Line& line) {
        return std::count_if(signs.begin() + line.First, signs.begin() + line.Last, isGap);
    };
    if (signs[above.Last].Character != ' ' || gaps(last) > 0 || gaps(above) < 2) return;
    std::size_t gap = above.Last - 1;
    while (!isGap(signs[gap])) --gap;
    const auto width = [&](std::size_t first, std::size_t end) {
        float sum = 0;
        for (std::size_t i = first; i < end; ++i) sum += signs[i].Advance * letterSize;
        return sum;
    };
    if (width(gap + 1, last.Last) > room) return;
    above = {above.First, gap, width(above.First, gap)};
    last = {gap + 1, last.Last, width(gap + 1, last.Last)};
}

void TextLayout::Fit(glm::vec2 room) {
    const bool isOneWord = !_isWrapped && std::ranges::none_of(_signs, isGap);
    const float min = isOneWord ? MinScaleOfWord : MinScale;
    for (_scale = 1; _scale > min - ScaleStep / 2; _scale -= ScaleStep) {
        breakLines(_isWrapped ? room.x + Tolerance : Unlimited);
        const glm::vec2 size = Size();
        if (size.x > room.x + Tolerance || (_isWrapped && size.y > room.y + Tolerance)) continue;
        if (_isWrapped) fillLastLine(_signs, _lines, _size * _scale, room.x);
        return;
    }
    _scale = min;
    breakLines(room.x);
}

glm::vec2 TextLayout::Size() const {
    glm::vec2 size{0, _lines.size() * _lineHeight * _size * _scale};
    for (const Line& line : _lines) size.x = std::max(size.x, line.Width);
    return size;
}

void TextLayout::breakLines(float room) {
    _lines.clear();
    for (std::size_t first = 0;;) {
        const Line line = _lines.emplace_back(lineFrom(first, room));
        if (line.Last == _signs.size()) return;
        first = line.Last + isGap(_signs[line.Last]);
    }
}

// The line ends at the last gap that fits, or within a word that is longer than a line.
TextLayout::Line TextLayout::lineFrom(std::size_t first, float room) const {
    std::optional<Line> upToGap;
    float width = 0;
    for (std::size_t i = first; i < _signs.size(); ++i) {
        const Sign& sign = _signs[i];
        if (sign.Character == '\n') return {first, i, width};
        if (isGap(sign)) upToGap = {first, i, width};
        const float next = width + sign.Advance * _size * _scale;
        if (next > room && !isGap(sign) && i > first) return upToGap.value_or(Line{first, i, width});
        width = next;
    }
    return {first, _signs.size(), width};
}

}
