#pragma once
#include <optional>

#include "graphic.hpp"
#include "sprites.hpp"

namespace engine {

enum class PictureFit { Kept, Stretched, Tiled };
enum class FillSide { Left, Right, Bottom, Top, Round };  // round: clockwise from the top
BOOST_DESCRIBE_ENUM(PictureFit, Kept, Stretched, Tiled)
BOOST_DESCRIBE_ENUM(FillSide, Left, Right, Bottom, Top, Round)

// A picture, a frame that keeps its borders at any size, or, without a sprite, a plain area.
class Image : public Graphic {
public:
    void Construct(Sprites& sprites) { _sprites = &sprites; }

    SpriteName Sprite;
    std::optional<Colour> LowerTint;    // of what is no frame: the tint changes to this towards the lower edge
    bool IsGrey = false;                // locked, or not possible now
    PictureFit Fit = PictureFit::Kept;  // of what is no frame: its shape is kept in the middle of the rectangle
    // Width or height for which a frame is made, 0 for any; at another one its borders grow alike. Or the size of a
    // tile.
    glm::vec2 MadeFor{0};
    float Fill = 1;  // the share of it that is shown; a frame that fills from the left keeps its right end
    FillSide FillFrom = FillSide::Left;
    // The window of a picture that is stretched over the rectangle, in shares of the picture from its lower left
    // corner. Beyond its edges the picture repeats.
    glm::vec2 TextureOffset{0}, TextureScale{1};

    SpriteName Instead;  // a control puts this in the place of the sprite while it is pressed or off; it is never grey
    SpriteName Variant(const std::string& ending) const;  // the frame that is named like its own but for that, or none

    void Paint(Painter& painter, glm::vec2 size) override;
    glm::vec2 PreferredSize(float width) override;

protected:
    virtual const engine::Sprite* shown() const;

private:
    struct Area;
    struct Piece;
    bool isGrey(const Painter& painter) const;
    void paintFrame(Painter& painter, const Area& all, const engine::Sprite& frame) const;
    void paintPicture(Painter& painter, const Area& all, const engine::Sprite& picture) const;
    void paintWindow(Painter& painter, const Area& all, const engine::Sprite& picture) const;
    void add(Painter& painter, const Area& all, const Piece& piece) const;
    void addRound(Painter& painter, const Piece& piece) const;

    Sprites* _sprites = nullptr;
    DESCRIBE(Image, (Sprite, LowerTint, IsGrey, Fit, MadeFor, Fill, FillFrom, TextureOffset, TextureScale), Graphic)
};

}
