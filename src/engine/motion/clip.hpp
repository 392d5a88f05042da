#pragma once
#include "curve.hpp"
#include "engine/core/asset.hpp"
#include "engine/design/property.hpp"

namespace engine {

// How a node, and what is beneath it, changes with time. An asset:
//     { "name": "PopupIn", "Clip": {
//         "Tracks": { "scale": [[0, 0.8], [0.22, 1.04, "SineOut"], [0.35, 1, "SineInOut"]],
//                     "#Dim.opacity": [[0, 0], [0.2, 1]] },
//         "Calls": [[0.1, "PlaySwoosh"], [0.2, "#Owl.Say", "hello"]] } }
// Keys are time, value and ease, as in a Curve. A track without a key at 0 begins with what it finds. "position",
// "turn" and "scale" are added to the place of a node, so that 0, 0 and 1 are where it rests; "active" switches it;
// everything else is a property that its folder has added to Design::Animated, like "opacity", "colour" and "size".
// Calls are operations of a component, without an argument or with a text.
class Clip : public Asset {
public:
    struct Track {
        std::string Node;  // none: the one that is animated
        std::string Property;
        CurveOf<Properties::Amount> Amounts;
    };
    struct Call {
        float At = 0;
        std::string Node;
        std::string Operation;
        std::string Text;
    };
    float Seconds = 0;  // up to the last key or call if nothing is said
    bool Loops = false;
    std::vector<Track> Tracks;
    std::vector<Call> Calls;

    float Length() const;

private:
    DESCRIBE(Clip, (Seconds, Loops, Tracks, Calls))
};

void Read(Reader& reader, const Value& value, std::vector<Clip::Track>& target);
void Read(Reader& reader, const Value& value, Clip::Call& target);
void CheckClip(Reader& reader, const Value& user, const Clip& clip,
               Node& root);  // all that it moves and calls is there

}
