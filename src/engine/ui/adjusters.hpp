#pragma once
#include "layout.hpp"
#include "orientation.hpp"
#include "sprites.hpp"

namespace engine {

// Something that is one way on a screen that lies, and another way on one that stands. It takes the right one when it
// starts, and follows from then on, also while it is switched off.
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

    float _aspectThreshhold = 1;      // a screen lies if its width is more than so many heights
    Devices _devices = Devices::All;  // on the others it does nothing

    OrientationStateChecker* _orientationChecker = nullptr;
    std::optional<Orientation> _applied;
    DESCRIBE(OrientationStateAdjuster, (_aspectThreshhold, _devices))
};

// Where a rectangle hangs. Data write it as they write a Rect.
struct Anchoring {
    glm::vec2 AnchorMin, AnchorMax, Pivot, SizeDelta, AnchoredPosition;

    static Anchoring Of(const Rect& rect);
    void GiveTo(Rect& rect) const;
};

// Gives a node other values in each orientation. What only one of them names is in the other one as it was designed.
//     "Rect": [28, 196, 400, 84], "OrientationValues": { "Landscape": { "Rect": { "right": 28, ... }, "Scale": 1.2 } }
class OrientationValues : public OrientationStateAdjuster {
public:
    struct Values {
        std::optional<bool> Active;
        std::optional<Ref<Node>> Parent;
        std::optional<Anchoring> Rect;
        std::optional<glm::vec3> Scale;
        std::optional<SpriteName> Sprite;            // of its Image,
        std::optional<float> PreferredWidth;         // its LayoutElement,
        std::optional<AspectFit::Modes> AspectMode;  // its AspectFit,
        std::optional<bool> IsWide;                  // its Block,
        std::optional<glm::vec2> Reference;          // and its Canvas
        std::optional<float> Match;
        Event<> Calls;  // for everything else
        DESCRIBE(Values,
                 (Active, Parent, Rect, Scale, Sprite, PreferredWidth, AspectMode, IsWide, Reference, Match, Calls))
    };

private:
    void adjust(Orientation orientation) override;

    Ref<Node> _target;
    Values Landscape, Portrait;
    DESCRIBE(OrientationValues, (_target, Landscape, Portrait), OrientationStateAdjuster)
};

}
