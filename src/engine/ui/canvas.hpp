#pragma once
#include "layout.hpp"

namespace engine {

class Interface;
class OrientationStateChecker;
class Screen;

// What the interface is painted on: the whole screen, or a board that stands in the world and faces the camera. A
// canvas beneath another one is painted with that.
class Canvas : public Component {
public:
    enum class Places { Screen, World };
    BOOST_DESCRIBE_NESTED_ENUM(Places, Screen, World)

    void Construct(Interface& interface, Screen& screen, const OrientationStateChecker& checker);

    Places Place = Places::Screen;
    int SortOrder = 0;  // higher ones lie in front
    int Layer = 5;      // reported in every Hit, so that code can ignore some layers; 5 is that of the interface

    // The size of the screen in canvas units: 1080 x 1920 on an upright screen, 1920 x 1080 on a wide one, 2540 x 1429
    // on a large wide one. Screens of another shape differ from it in one direction or in both.
    glm::vec2 Reference() const { return measure().Size; }
    // Sets a size that this canvas keeps in both orientations. With match 0 the width is exact, with match 1 the
    // height; values between them are a compromise. A narrow screen shows at least 80 % of the width.
    void SetReference(glm::vec2 size, float match);
    float ScaleFactor() const;  // pixels of a canvas unit

    glm::mat3 ToPixels() const;

private:
    void OnEnabled() override { fit(); }
    void fit();

    struct Measure {
        glm::vec2 Size;
        float Match;
    };
    Measure measure() const;

    std::optional<Measure> _ownMeasure;
    const Interface* _interface = nullptr;
    const Screen* _screen = nullptr;
    const OrientationStateChecker* _orientationChecker = nullptr;
    DESCRIBE(Canvas, (Place, SortOrder, Layer))
};

// The part of a canvas for which a view is designed, without the parts that the device covers: a page of at least
// 1080 x 1920 units, and on a wide screen an open book of at least 2160 x 1215, which are two such pages side by side.
// What is too large for the screen is shrunk as a whole, but not below 80 % on an upright screen. The upper and lower
// edges are always those of the visible screen.
class Block : public SizeKeeper {
public:
    void Construct(Screen& screen) { _screen = &screen; }
    bool IsWide = false;  // as wide as the screen, for bars; else as wide as the page or the book, in the middle

private:
    void Keep(Rect& rect, int axis) override;
    bool Keeps(int) const override { return true; }

    const Screen* _screen = nullptr;
    DESCRIBE(Block, (IsWide), SizeKeeper)
};

// Fades a part of the interface, or keeps the player from using it.
class CanvasGroup : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Group = this; }
    static CanvasGroup& In(Node& node);  // adds a group if the node has none

    float Alpha = 1;
    bool IsInteractable = true;  // false: the player cannot use the controls in it
    bool CatchesPointer = true;  // false: things behind it get the pointer
    bool IsGrey = false;         // draws its pictures, and the edges of its texts, in grey

private:
    DESCRIBE(CanvasGroup, (Alpha, IsInteractable, CatchesPointer, IsGrey))
};

// Everything beneath its node is cut off at the edges of its rectangle.
class Mask : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Mask = this; }

private:
    DESCRIBE(Mask, ())
};

}
