#pragma once
#include "clip_player.hpp"
#include "tween.hpp"

namespace engine {

// Plays one clip at a time on the node of a component, in real time and also while that is switched off. It costs
// nothing in between. A clip that interrupts another one goes on from where things are.
class Performer {
public:
    Performer(Component& owner, const Design& design, Tweens& tweens)
        : _owner(owner), _tweens(tweens), _puppet(owner.Owner(), design) {}

    void Play(const Clip* clip, Callback<> then = {});  // without a clip that is at once
    void Pose(const Clip* clip);                        // shows its end, and makes none of its calls
    void Stop() { _playing.Kill(); }

private:
    Component& _owner;
    Tweens& _tweens;
    Puppet _puppet;
    ClipPlayer _player{_puppet};
    Tween _playing;
};

}
