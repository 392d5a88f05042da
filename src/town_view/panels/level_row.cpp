#include "level_row.hpp"

#include <cmath>

void LevelRowKeeper::OnFrame(float seconds) {
    constexpr float Tolerance = 0.001f, ReturnRate = 8;
    _row->SetBlocked(_blockables->IsBlockableIDBlocked("ProducerLevelRow"));
    const float position = _row->Position().x;
    const bool isMoved = _row->IsDragged() || std::abs(position - _position) > Tolerance;
    _idleSeconds = isMoved ? 0 : _idleSeconds + seconds;
    _position = position;
    if (position <= 0 || (_idleSeconds < _idleTimeout && !_row->IsBlocked())) return;
    _position = position < Tolerance ? 0 : position * std::exp(-ReturnRate * seconds);
    _row->Velocity = {0, 0};
    _row->SetHorizontalPosition(_position);
}
