#pragma once
#include "curve.hpp"
#include "engine/core/asset.hpp"
#include "engine/design/property.hpp"

namespace engine {

// Changes of a node, and of what is beneath it, in the course of time. An asset:
//     { "name": "PopupIn", "Clip": {
//         "Tracks": { "scale": [[0, 0.8], [0.22, 1.04, "SineOut"], [0.35, 1, "SineInOut"]],
//                     "#Dim.opacity": [[0, 0], [0.2, 1]] },
//         "Calls": [[0.1, "PlaySwoosh"], [0.2, "#Owl.Say", "hello"]] } }
// Keys are time, value and ease, as in a Curve. A track without a key at 0 begins with the present value. "position",
// "turn" and "scale" are added to the place of a node, so that it rests at 0, 0 and 1; "active" switches it on and off;
// everything else is a property that its folder has added to Design::Animated, like "opacity", "colour" and "size".
// Calls are operations of a component, without an argument or with a text.
class Clip : public Asset {
public:
    struct Track {
        std::string Node;  // empty: the animated node itself
        std::string Property;
        CurveOf<Properties::Amount> Amounts;
    };
    struct Call {
        float At = 0;
        std::string Node;
        std::string Operation;
        std::string Text;
    };
    float Seconds = 0;  // 0: up to the last key or call
    bool Loops = false;
    std::vector<Track> Tracks;
    std::vector<Call> Calls;

    float Length() const;

private:
    DESCRIBE(Clip, (Seconds, Loops, Tracks, Calls))
};

void Read(Reader& reader, const Value& value, std::vector<Clip::Track>& target);
void Read(Reader& reader, const Value& value, Clip::Call& target);
// Reports everything that the clip moves or calls and that does not exist beneath the root.
void CheckClip(Reader& reader, const Value& user, const Clip& clip, Node& root);

}
