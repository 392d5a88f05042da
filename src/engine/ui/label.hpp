#pragma once
#include "graphic.hpp"
#include "layout.hpp"
#include "text.hpp"

namespace engine {

// A text in one of the game's styles. In the height it is aligned by its capitals.
class Label : public Graphic {
public:
    void Construct(Letters& letters, Sprites& sprites);

    std::string Text;
    TextStyle Style;
    engine::Align Align = engine::Align::Left;
    // Instead of what the style says.
    float Size = 0;
    std::optional<Colour> Fill, Edge;

    void SetText(const std::string& text);  // also makes room for it

    // For writing in it. Places are seen from the lower left corner of a rectangle of that size; pens stand on a line.
    glm::vec2 PenAt(std::size_t byte, glm::vec2 size);
    std::size_t ByteAt(glm::vec2 place, glm::vec2 size);

    void Paint(Painter& painter, glm::vec2 size) override;
    glm::vec2 PreferredSize(float width) override;

private:
    using Sign = TextLayout::Sign;
    const TextLayout& fit(glm::vec2 room);
    float letterSize() const { return _style.Size * _layout.Scale(); }
    std::size_t byteOf(std::size_t sign) const;
    glm::vec2 penOf(std::size_t line, glm::vec2 size) const;
    template <class Call> void forEach(glm::vec2 size, const Call& call) const;
    void paintLetter(Painter& painter, const Sign& letter, glm::vec2 pen, Letters::Look look, const Colour& colour);
    void paintIcon(Painter& painter, const Sign& icon, glm::vec2 pen);

    Letters* _letters = nullptr;
    Sprites* _sprites = nullptr;
    TextLayout _layout;
    std::string _text;  // as it was laid out
    TextStyle _style;
    glm::vec2 _room{-1};
    DESCRIBE(Label, (Text, Style, Align, Size, Fill, Edge), Graphic)
};

}
