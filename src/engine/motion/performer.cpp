#include "performer.hpp"

namespace engine {

void Performer::Play(const Clip* clip, Callback<> then) {
    if (!clip) {
        Pose(nullptr);
        return then();
    }
    _player.Begin(clip, _playing.IsRunning() ? ClipPlayer::From::WhereItIs : ClipPlayer::From::FirstKeys);
    Stop();
    const auto step = [this, length = clip->Length()](float share) {
        _player.Advance(share * length - _player.Seconds());
        _puppet.Move();
    };
    _playing = Tween(_owner, clip->Length(), [step] { return step; }).By(Ease::Linear).InRealTime().Then(then);
    _tweens.Start(_playing);
    _puppet.Relax();
    _puppet.Move();
}

void Performer::Pose(const Clip* clip) {
    Stop();
    _player.Weight = 0;
    _player.Begin(clip);
    _player.Weight = 1;
    _player.Seek(clip ? clip->Length() : 0);
    _puppet.Relax();
    _puppet.Move();
}

}
