#pragma once
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "sheets.hpp"

namespace engine {

// A file of letters. Those that it lacks are taken from another font.
class Font : public Asset {
public:
    std::string File;
    Ref<Font> Fallback;
    DESCRIBE(Font, (File, Fallback))
};

// A letter where it stands in its text. Lengths are shares of the letters' size.
struct Letter {
    const Font* From = nullptr;
    std::uint32_t Glyph = 0;
    std::size_t Byte = 0;  // of the text, at which it begins
    float Advance = 0;     // to the next one
    glm::vec2 Offset{0};
};

// Writes texts with the letters of fonts, and draws each letter once for every size in which it is seen.
class Letters : public Object {
public:
    explicit Letters(Sheets& sheets);
    ~Letters();

    std::vector<Letter> Write(const Font& font, std::string_view text);
    float CapitalHeight(const Font& font);

    // In pixels. An edge makes the letter fatter on all sides; with a fall it is seen a second time, that far below.
    struct Look {
        float Size = 0;
        float Edge = 0;
        float Fall = 0;
        int Quarter = 0;  // by how many quarters of a pixel it stands further right
    };
    struct Drawn {
        SheetPlace Place;
        glm::vec2 FromPen{0};  // to its lower left corner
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
