#pragma once
#include <glm/vec4.hpp>
#include <map>

#include "engine/core/names.hpp"
#include "engine/design/asset_name.hpp"
#include "sheets.hpp"

namespace engine {

// A picture that can be drawn in any size.
class Sprite : public Object {
public:
    std::string Svg, Jpeg;  // the contents of the file; one of the two is empty
    Pixels Picture;         // used instead of the file, for a picture that was made or fetched while the game runs
    glm::vec2 Size{0};      // canvas units
    glm::vec4 Borders{0};   // widths of a frame's borders, which stay the same at any size: left, top, right, bottom
};
using SpriteName = AssetName<Sprite>;  // its path in the folder of sprites, like "icons/key"

// All drawings of a folder. Each is drawn once for every size in which it is shown, and then kept on the sheets.
class Sprites : public Object {
public:
    Sprites(Sheets& sheets, PictureDecoder& decoder);

    void Load(const std::string& folder);
    static std::vector<std::string> NamesIn(const std::string& folder);  // in alphabetical order
    std::vector<std::string> Names() const { return NamesIn(_folder); }

    const Sprite* Find(const std::string& name);
    bool IsFrame(const std::string& name) const { return _borders.contains(name); }
    const SheetPlace& Draw(const Sprite& sprite, glm::ivec2 pixels, bool isGrey);

private:
    struct Drawn {
        Ref<const Sprite> sprite;
        SheetPlace place;
    };
    void forgetPlaces() { _drawn.clear(); }

    Sheets& _sheets;
    PictureDecoder& _decoder;
    Subscription _emptying;
    std::string _folder;
    std::map<std::string, glm::vec4> _borders;
    std::map<std::string, Sprite> _sprites;  // those that were asked for so far
    std::map<std::tuple<const Sprite*, int, int, bool>, Drawn> _drawn;
};

}
