#include "celebrations.hpp"

engine::Routine Celebrations::WaitForTurn(int quietFrames) {
    for (int frames = 0; !MayBegin() || frames < quietFrames;) {
        co_await engine::NextFrame();
        frames = MayBegin() ? frames + 1 : 0;
    }
}
