#pragma once
#include <glm/vec4.hpp>
#include <map>

#include "engine/describe.hpp"
#include "engine/design.hpp"
#include "sheets.hpp"

namespace engine {

// A picture that is known by its name, such as "icons/key", or that somebody has made or fetched while the game runs.
class Sprite : public Asset {
public:
    static constexpr const char* Ending = ".svg";
    std::string File;
    Pixels Picture = {};  // instead of a file
    DESCRIBE(Sprite, (File))
};

// Draws sprites just as large as they are shown, each once, when it is first seen.
class Sprites : public Object {
public:
    Sprites(Sheets& sheets, PictureDecoder& decoder);

    // Canvas units. Frames keep their borders at any size; of other sprites all borders are 0.
    struct Measures {
        glm::vec2 Size{0};
        glm::vec4 Borders{0};  // left, top, right, bottom
    };
    const Measures& MeasuresOf(const Sprite& sprite);
    const SheetPlace& Draw(const Sprite& sprite, glm::ivec2 pixels, bool isGrey);

private:
    struct Drawn {
        Ref<const Sprite> sprite;
        SheetPlace place;
    };
    struct Known {
        Ref<const Sprite> sprite;
        std::string svg;
        Measures measures;
    };
    Known& know(const Sprite& sprite);
    void readBorders(const Sprite& sprite);
    void forgetPlaces() { _drawn.clear(); }

    Sheets& _sheets;
    PictureDecoder& _decoder;
    Subscription _emptying;
    std::map<std::string, glm::vec4> _borders;
    std::map<const Sprite*, Known> _known;
    std::map<std::tuple<const Sprite*, int, int, bool>, Drawn> _drawn;
};

}
