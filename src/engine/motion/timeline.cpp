#include "timeline.hpp"

namespace engine {

void Timeline::Construct(const Design& design) {
    _puppet.emplace(Owner(), design);
    _player.emplace(*_puppet);
}

void Timeline::Play() {
    if (Clip) PlayClip(*Clip);
}

void Timeline::PlayClip(const engine::Clip& clip) {
    _playing = &clip;
    _stage = Stage::Playing;
    _player->Begin(&clip);
    _puppet->Move();
}

void Timeline::Pause() {
    if (_stage == Stage::Playing) _stage = Stage::Paused;
}
void Timeline::Resume() {
    if (_stage == Stage::Paused) _stage = Stage::Playing;
}
void Timeline::Stop() { _stage = Stage::Stopped; }

void Timeline::Seek(float seconds) {
    _player->Seek(seconds);
    _puppet->Move();
}

void Timeline::OnEnabled() {
    if (PlaysAtOnce) Play();
}

void Timeline::OnDisabled() {
    if (_stage != Stage::Stopped && !_playing->Loops) Seek(_playing->Length());
    Stop();
}

void Timeline::OnFrame(float seconds) {
    if (_stage != Stage::Playing) return;
    _player->Advance(seconds * Speed);
    const bool isOver = !_playing->Loops && _player->Rounds() >= 1;
    if (isOver) _stage = Stage::Stopped;
    _puppet->Move();
    if (isOver && _stage == Stage::Stopped) OnEnd();
}

}
