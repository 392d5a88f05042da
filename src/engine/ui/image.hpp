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
    std::optional<Colour> LowerTint;  // colour of the lower edge, to which Tint changes steadily; not for frames
    bool IsGrey = false;              // for something that is locked, or not possible now
    // How a picture that is no frame fills the rectangle. With Kept it keeps its shape, in the middle.
    PictureFit Fit = PictureFit::Kept;
    // For a frame: the width or height for which it was designed, 0 for any. At another size its borders are scaled,
    // too. For a tiled picture: the size of a tile.
    glm::vec2 MadeFor{0};
    float Fill = 1;  // the visible share; a frame that fills from the left keeps its right end
    FillSide FillFrom = FillSide::Left;
    // The part of a picture that is stretched over the rectangle, in shares of the picture from its lower left corner.
    // Beyond its edges the picture repeats.
    glm::vec2 TextureOffset{0}, TextureScale{1};

    // A control sets this to replace the sprite while it is pressed or off. It is never drawn in grey.
    SpriteName Instead;
    // The frame with the same name and this ending; empty if there is none.
    SpriteName Variant(const std::string& ending) const;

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
