#pragma once
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "sheets.hpp"

namespace engine {

// A file of letters. Letters that it lacks are taken from another font.
class Font : public Asset {
public:
    std::string File;
    Ref<Font> Fallback;
    DESCRIBE(Font, (File, Fallback))
};

// A letter at its place in a text. Lengths are shares of the size of the letters.
struct Letter {
    const Font* From = nullptr;
    std::uint32_t Glyph = 0;
    std::size_t Byte = 0;  // where the letter begins in the text
    float Advance = 0;     // distance to the next letter
    glm::vec2 Offset{0};
};

// Writes texts with the letters of fonts, and draws each letter once for every size in which it is seen.
class Letters : public Object {
public:
    explicit Letters(Sheets& sheets);
    ~Letters();

    std::vector<Letter> Write(const Font& font, std::string_view text);
    float CapitalHeight(const Font& font);

    // Lengths in pixels. An edge makes the letter wider on all sides. With a fall, the letter is drawn a second time,
    // that far below.
    struct Look {
        float Size = 0;
        float Edge = 0;
        float Fall = 0;
        int Quarter = 0;  // how many quarters of a pixel it is moved to the right
    };
    struct Drawn {
        SheetPlace Place;
        glm::vec2 FromPen{0};  // from the place of the letter to the lower left corner of its picture
    };
    const Drawn& Draw(const Letter& letter, const Look& look);

private:
    struct Face;
    Face& faceOf(const Font& font);
    void write(const Font& font, std::string_view text, std::size_t first, std::size_t last,
               std::vector<Letter>& letters);
    void forgetPlaces() { _drawn.clear(); }

    Sheets& _sheets;
    Subscription _emptying;
    struct Tools;
    std::unique_ptr<Tools> _tools;
    std::vector<std::unique_ptr<Face>> _faces;
    std::unordered_map<std::uint64_t, Drawn> _drawn;
};

}
