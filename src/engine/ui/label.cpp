#include "label.hpp"

#include <cmath>

#include "engine/core/assign.hpp"
#include "painter.hpp"

namespace engine {

void Label::Construct(Letters& letters, Sprites& sprites) {
    _letters = &letters;
    _sprites = &sprites;
}

void Label::SetText(const std::string& text) {
    if (Assign(Text, text)) Rect::In(Owner()).AskForLayout();
}

const TextLayout& Label::fit(glm::vec2 room) {
    TextStyle style = Style;
    if (Size > 0) style.Size = Size;
    if (Fill) style.Fill = *Fill;
    if (Edge) style.Edge = *Edge;
    const bool isNew = _text != Text || _style != style;
    if (isNew) {
        _layout = TextLayout(*_letters, Text, style);
        _text = Text;
        _style = style;
    }
    if (isNew || _room != room) _layout.Fit(room);
    _room = room;
    return _layout;
}

glm::vec2 Label::PreferredSize(float width) { return fit({width, INFINITY}).Size(); }

// The place at which the first letter of a line begins.
glm::vec2 Label::penOf(std::size_t line, glm::vec2 size) const {
    const std::size_t last = _layout.Lines().size() - 1;
    const float capitals = _letters->CapitalHeight(*_style.Font) * letterSize();
    const float step = _style.LineHeight * letterSize(), edge = (step - capitals) / 2;
    // 0 to 1: the share of the free room that is to the left of the text, and that is below it.
    const int column = int(Align) % 3, row = int(Align) / 3;
    const glm::vec2 share{column / 2.f, 1 - row / 2.f};
    const float lowest = glm::mix(edge, size.y - edge - capitals - last * step, share.y);
    return {(size.x - _layout.Lines()[line].Width) * share.x, lowest + (last - line) * step};
}

template <class Call> void Label::forEach(glm::vec2 size, const Call& call) const {
    for (std::size_t line = 0; line < _layout.Lines().size(); ++line) {
        glm::vec2 pen = penOf(line, size);
        for (std::size_t i = _layout.Lines()[line].First; i < _layout.Lines()[line].Last; ++i) {
            const Sign& sign = _layout.Signs()[i];
            call(sign, pen + sign.Offset * letterSize());
            pen.x += sign.Advance * letterSize();
        }
    }
}

static Colour greyOf(const Colour& colour) {
    return {glm::vec3(0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b), colour.a};
}

// The edges of all letters are painted first, so that none covers another letter.
void Label::Paint(Painter& painter, glm::vec2 size) {
    if (Text.empty() || !Style.Font) return;
    fit(size);
    const float pixels = painter.Sharpness;
    const Colour edge = painter.IsGrey ? greyOf(_style.Edge) : _style.Edge;
    // In a grey label the edges of the letters are grey. Letters without an edge become half transparent instead.
    const Colour tint = painter.IsGrey && _style.EdgeWidth == 0 ? Tint * Colour(1, 1, 1, 0.5f) : Tint;
    if (_style.EdgeWidth > 0 || _style.Fall > 0)
        forEach(size, [&](const Sign& sign, glm::vec2 pen) {
            const Letters::Look look{letterSize() * pixels, _style.EdgeWidth * pixels, _style.Fall * pixels};
            if (sign.Icon.Name.empty()) paintLetter(painter, sign, pen, look, edge * Tint);
        });
    forEach(size, [&](const Sign& sign, glm::vec2 pen) {
        if (!sign.Icon.Name.empty()) paintIcon(painter, sign, pen);
        else paintLetter(painter, sign, pen, {letterSize() * pixels}, sign.Fill.value_or(_style.Fill) * tint);
    });
}

// Letters stand on whole pixels vertically and on quarters of a pixel horizontally, so that they are sharp and evenly
// spaced.
void Label::paintLetter(Painter& painter, const Sign& letter, glm::vec2 pen, Letters::Look look, const Colour& colour) {
    glm::vec2 whole = painter.Snap(pen);
    look.Quarter = std::lround((pen.x - whole.x) * painter.Sharpness * 4);
    if (look.Quarter < 0) {
        look.Quarter += 4;
        whole.x -= 1 / painter.Sharpness;
    }
    const Letters::Drawn& drawn = _letters->Draw(letter, look);
    painter.Add(drawn.Place, whole + drawn.FromPen / painter.Sharpness, colour);
}

void Label::paintIcon(Painter& painter, const Sign& icon, glm::vec2 pen) {
    const Sprite* sprite = _sprites->Find(icon.Icon.Name);
    if (!sprite) return;
    const float size = TextLayout::IconSize * letterSize(),
                capitals = _letters->CapitalHeight(*_style.Font) * letterSize();
    const SheetPlace& place =
        _sprites->Draw(*sprite, glm::ivec2(std::lround(size * painter.Sharpness)), painter.IsGrey);
    painter.Add(place, painter.Snap(pen + glm::vec2(0, (capitals - size) / 2)), Tint);
}

std::size_t Label::byteOf(std::size_t sign) const {
    return sign < _layout.Signs().size() ? _layout.Signs()[sign].Byte : _text.size();
}

glm::vec2 Label::PenAt(std::size_t byte, glm::vec2 size) {
    fit(size);
    std::size_t line = _layout.Lines().size() - 1;
    while (line > 0 && byteOf(_layout.Lines()[line].First) > byte) --line;
    glm::vec2 pen = penOf(line, size);
    for (std::size_t i = _layout.Lines()[line].First; i < _layout.Lines()[line].Last && byteOf(i) < byte; ++i)
        pen.x += _layout.Signs()[i].Advance * letterSize();
    return pen;
}

std::size_t Label::ByteAt(glm::vec2 place, glm::vec2 size) {
    fit(size);
    const float belowPen = (_style.LineHeight - _letters->CapitalHeight(*_style.Font)) / 2 * letterSize();
    std::size_t line = 0;
    while (line + 1 < _layout.Lines().size() && place.y < penOf(line, size).y - belowPen) ++line;
    float pen = penOf(line, size).x;
    for (std::size_t i = _layout.Lines()[line].First; i < _layout.Lines()[line].Last; ++i) {
        const float advance = _layout.Signs()[i].Advance * letterSize();
        if (place.x < pen + advance / 2) return byteOf(i);
        pen += advance;
    }
    return byteOf(_layout.Lines()[line].Last);
}

}
