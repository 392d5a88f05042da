#pragma once
#include <map>
#include <optional>

#include "engine/core/colour.hpp"
#include "letters.hpp"
#include "sprites.hpp"

namespace engine {

// Colours and icons that a text can contain: "<color=red>not enough</color>", "3 <sprite=33>".
class TextMarkup : public Asset {
public:
    std::map<std::string, Colour> Colours;  // names that can be used besides #RRGGBB
    std::map<int, SpriteName> Icons;
    DESCRIBE(TextMarkup, (Colours, Icons))
};

// How a text looks. Design data keep the styles of the game among their values. Lengths are canvas units.
struct TextStyle {
    Ref<engine::Font> Font;
    float Size = 40;
    float LineHeight = 1.36f;  // share of the size
    Colour Fill{0, 0, 0, 1};
    Colour Edge{0, 0, 0, 1};  // around the letters and below them
    float EdgeWidth = 0;
    float Fall = 0;  // how far below the letters their edge is drawn a second time
    // Breaks lines first, and then makes the letters smaller; other texts do it the other way round.
    bool IsWrapped = false;
    Ref<TextMarkup> Markup;  // none: the text may come from players, and is shown as it is

    bool operator==(const TextStyle&) const = default;
    DESCRIBE(TextStyle, (Font, Size, LineHeight, Fill, Edge, EdgeWidth, Fall, IsWrapped, Markup))
};

// A text broken into lines that fit.
class TextLayout {
public:
    static constexpr float IconSize = 1.2f;  // as a multiple of the letters' size
    struct Sign : Letter {
        char32_t Character = 0;
        std::optional<Colour> Fill = {};
        SpriteName Icon = {};  // shown instead of a letter
    };
    struct Line {
        std::size_t First, Last;  // indices of signs; Last is the one after the line
        float Width;              // canvas units
    };

    TextLayout() = default;
    TextLayout(Letters& letters, const std::string& text, const TextStyle& style);

    // Makes the letters smaller, down to 80 %, and only then breaks lines. Wrapped texts do it the other way round. A
    // single word or number shrinks down to 60 % before it is broken.
    void Fit(glm::vec2 room);
    glm::vec2 Size() const;  // size of all lines together
    float Scale() const { return _scale; }
    const std::vector<Sign>& Signs() const { return _signs; }
    const std::vector<Line>& Lines() const { return _lines; }

private:
    void write(Letters& letters, const Font& font, std::string_view text, std::size_t start,
               const std::optional<Colour>& fill);
    void breakLines(float room);
    Line lineFrom(std::size_t first, float room) const;

    float _size = 0, _lineHeight = 0;
    bool _isWrapped = false;
    float _scale = 1;
    std::vector<Sign> _signs;
    std::vector<Line> _lines;
};

}
