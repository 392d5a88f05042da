#pragma once
#include "clip.hpp"

namespace engine {

// A node with all beneath it, as the clips that play on it pull at its joints.
class Puppet {
public:
    struct Joint {
        Properties::Handle Handle;
        Properties::Amount Rest;  // what it was before the first clip
        std::optional<Properties::Amount> Pull = {};
    };

    Puppet(Node& root, const Design& design) : _root(root), _design(design) {}

    Joint& Find(const Clip::Track& track);
    void Call(const Clip::Call& call) { _calls.push_back(&call); }
    void Relax();  // with the next move, what no clip has asked for goes back to rest
    void Move();   // does what the clips have asked for since the last time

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

    float Weight = 1;  // how far it covers what was asked for before; with 0 it makes no calls

    enum class From { FirstKeys, WhereItIs };  // the second lets it take over from another clip without a jump
    void Begin(const Clip* clip, From from = From::FirstKeys);  // none: time passes, and nothing moves
    void Advance(float seconds);
    void Seek(float seconds);  // makes no calls
    float Rounds() const;      // that were played: 0.5 in the middle of the first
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
