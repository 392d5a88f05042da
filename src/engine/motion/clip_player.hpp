#pragma once
#include "clip.hpp"

namespace engine {

// The properties of a node, and of the nodes beneath it, that clips move. Each clip asks for values; Move sets them.
class Puppet {
public:
    struct Joint {
        Properties::Handle Handle;
        Properties::Amount Rest;  // the value before the first clip
        std::optional<Properties::Amount> Pull = {};
    };

    Puppet(Node& root, const Design& design) : _root(root), _design(design) {}

    Joint& Find(const Clip::Track& track);
    void Call(const Clip::Call& call) { _calls.push_back(&call); }
    void Relax();  // the next Move returns every property that no clip asks for to its value at rest
    void Move();   // sets the values, and makes the calls, that clips have asked for since the last Move

private:
    void make(const Clip::Call& call, const Node& node) const;

    Node& _root;
    const Design& _design;
    std::map<std::pair<std::string, std::string>, Joint> _joints;
    std::vector<const Clip::Call*> _calls;
};

// One clip as it plays on a puppet. Nothing moves before Puppet::Move.
class ClipPlayer {
public:
    explicit ClipPlayer(Puppet& puppet) : _puppet(puppet) {}

    float Weight = 1;  // 0 to 1: how far it covers the clips before it; with 0 it makes no calls

    // WhereItIs starts with the present values, to take over from another clip without a jump.
    enum class From { FirstKeys, WhereItIs };
    void Begin(const Clip* clip, From from = From::FirstKeys);  // null: time passes, but nothing moves
    void Advance(float seconds);
    void Seek(float seconds);  // makes no calls
    float Rounds() const;      // how often the clip was played: 0.5 is in the middle of the first time
    double Seconds() const { return _seconds; }

private:
    struct Track {
        const Clip::Track* Of;
        Puppet::Joint* Joint;
        Properties::Amount Start;
        std::size_t FirstKey;
    };
    void show();
    void callBetween(double after, double until);

    Puppet& _puppet;
    const Clip* _clip = nullptr;
    double _seconds = 0;
    std::vector<Track> _tracks;
};

}
