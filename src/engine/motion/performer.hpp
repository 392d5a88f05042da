#pragma once
#include "clip_player.hpp"
#include "tween.hpp"

namespace engine {

// Plays one clip at a time on the node of a component, in real time, and also while the component is switched off.
// Between clips it needs no time in a frame. A clip that interrupts another one starts from the present values.
class Performer {
public:
    Performer(Component& owner, const Design& design, Tweens& tweens)
        : _owner(owner), _tweens(tweens), _puppet(owner.Owner(), design) {}

    // `then` is called when the clip is over; without a clip, at once.
    void Play(const Clip* clip, Callback<> then = {});
    void Pose(const Clip* clip);  // shows the end of the clip, without its calls
    void Stop() { _playing.Kill(); }

private:
    Component& _owner;
    Tweens& _tweens;
    Puppet _puppet;
    ClipPlayer _player{_puppet};
    Tween _playing;
};

}
