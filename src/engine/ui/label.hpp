#pragma once
#include "graphic.hpp"
#include "layout.hpp"
#include "text.hpp"

namespace engine {

// A text in one of the game's styles. Vertically it is aligned by its capital letters.
class Label : public Graphic {
public:
    void Construct(Letters& letters, Sprites& sprites);

    std::string Text;
    TextStyle Style;
    engine::Align Align = engine::Align::Left;
    // These replace values of the style. A size of 0 leaves the style's size.
    float Size = 0;
    std::optional<Colour> Fill, Edge;

    void SetText(const std::string& text);  // also asks for a new layout

    // For text inputs. Places count from the lower left corner of a rectangle of that size. A pen is the point on a
    // line at which a letter begins.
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
    std::string _text;  // the text for which _layout was made
    TextStyle _style;
    glm::vec2 _room{-1};
    DESCRIBE(Label, (Text, Style, Align, Size, Fill, Edge), Graphic)
};

}
