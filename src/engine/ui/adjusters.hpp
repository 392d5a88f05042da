#pragma once
#include "layout.hpp"
#include "orientation.hpp"
#include "sprites.hpp"

namespace engine {

// Changes something with the orientation of the screen: when it starts, and whenever the orientation changes, also
// while it is switched off.
class OrientationStateAdjuster : public Component {
public:
    enum class Devices { All, Phones, Tablets };
    BOOST_DESCRIBE_NESTED_ENUM(Devices, All, Phones, Tablets)

    void Construct(OrientationStateChecker& checker) { _orientationChecker = &checker; }

protected:
    void OnStart() override;
    virtual void adjust(Orientation orientation) = 0;

private:
    void checkOrientation();

    float _aspectThreshhold = 1;      // the orientation is Landscape if the width is more than so many times the height
    Devices _devices = Devices::All;  // on other devices it changes nothing

    OrientationStateChecker* _orientationChecker = nullptr;
    std::optional<Orientation> _applied;
    DESCRIBE(OrientationStateAdjuster, (_aspectThreshhold, _devices))
};

// The anchors and the size of a Rect. Design data write them as they write a Rect.
struct Anchoring {
    glm::vec2 AnchorMin, AnchorMax, Pivot, SizeDelta, AnchoredPosition;

    static Anchoring Of(const Rect& rect);
    void GiveTo(Rect& rect) const;
};

// Gives a node different values in each orientation. If only one orientation has a value, the other one uses the node's
// designed value.
//     "Rect": [28, 196, 400, 84], "OrientationValues": { "Landscape": { "Rect": { "right": 28, ... }, "Scale": 1.2 } }
class OrientationValues : public OrientationStateAdjuster {
public:
    struct Values {
        std::optional<bool> Active;
        std::optional<Ref<Node>> Parent;
        std::optional<Anchoring> Rect;
        std::optional<glm::vec3> Scale;
        std::optional<SpriteName> Sprite;            // for the Image on its node
        std::optional<engine::Align> Align;          // for the Label or the group on its node
        std::optional<float> Spacing;                // for the HorizontalGroup or VerticalGroup on its node
        std::optional<Edges> Padding;                // for the group on its node
        std::optional<int> Columns;                  // for the VerticalGroup or GridGroup on its node
        std::optional<float> PreferredWidth;         // for the LayoutElement on its node
        std::optional<bool> IgnoresLayout;           // for the LayoutElement on its node
        std::optional<AspectFit::Modes> AspectMode;  // for the AspectFit on its node
        std::optional<bool> IsWide;                  // for the Block on its node
        Event<> Calls;                               // operations that change everything else
        DESCRIBE(Values, (Active, Parent, Rect, Scale, Sprite, Align, Spacing, Padding, Columns, PreferredWidth,
                          IgnoresLayout, AspectMode, IsWide, Calls))
    };

private:
    void adjust(Orientation orientation) override;

    Ref<Node> _target;
    Values Landscape, Portrait;
    DESCRIBE(OrientationValues, (_target, Landscape, Portrait), OrientationStateAdjuster)
};

}
