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
    int Layer = 5;      // the interface's; what must not be found under the pointer there has another one

    // The screen is so many units large, measured by its width (match 0), by its height (1), or between them.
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

// The part of a canvas for which a view is drawn: at least 1080 x 1920 units, clear of what the device covers. On
// narrower and lower screens it shrinks as a whole, but not below 80 %. What hangs on its edges keeps to the screen's.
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

// Fades a part of the interface, or takes it out of the player's reach.
class CanvasGroup : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Group = this; }
    static CanvasGroup& In(Node& node);  // made if it is missing

    float Alpha = 1;
    bool IsInteractable = true;  // its controls can be used
    bool CatchesPointer = true;  // or what lies behind it gets the pointer
    bool IsGrey = false;         // its pictures and the edges of its texts

private:
    DESCRIBE(CanvasGroup, (Alpha, IsInteractable, CatchesPointer, IsGrey))
};

// Everything beneath is cut off at the edges of this rectangle.
class Mask : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Mask = this; }

private:
    DESCRIBE(Mask, ())
};

}
