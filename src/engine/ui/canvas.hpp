#pragma once
#include "layout.hpp"

namespace engine {

class Interface;
class Screen;

// What the interface is painted on: the whole screen, or a board that stands in the world and faces the camera. A
// canvas beneath another one is painted with that.
class Canvas : public Component {
public:
    enum class Places { Screen, World };
    BOOST_DESCRIBE_NESTED_ENUM(Places, Screen, World)

    void Construct(Interface& interface, Screen& screen);

    Places Place = Places::Screen;
    int SortOrder = 0;  // higher ones lie in front
    int Layer = 5;      // reported in every Hit, so that code can ignore some layers; 5 is that of the interface

    // Sets the size of the screen in canvas units. With match 0 the width is exact, with match 1 the height; values
    // between them are a compromise.
    void SetReference(glm::vec2 size, float match);
    glm::vec2 Reference() const { return _reference; }
    float Match() const { return _match; }
    float ScaleFactor() const;  // pixels of a canvas unit

    glm::mat3 ToPixels() const;

private:
    void OnEnabled() override { fit(); }
    void fit();

    glm::vec2 _reference{1080, 1920};
    float _match = 1;
    const Interface* _interface = nullptr;
    const Screen* _screen = nullptr;
    DESCRIBE(Canvas, (Place, SortOrder, Layer, _reference, _match))
};

// The part of a canvas for which a view is designed: at least 1080 x 1920 units, without the parts that the device
// covers. On narrower and lower screens it is shrunk as a whole, but not below 80 %. Its upper and lower edges are
// always those of the visible screen.
class Block : public SizeKeeper {
public:
    void Construct(Screen& screen) { _screen = &screen; }
    bool IsWide = false;  // as wide as the screen, for bars; else 1080 units, in the middle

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
