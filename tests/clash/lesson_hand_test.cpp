#include "clash/tutorial/pointers.hpp"
#include "engine/design/register.hpp"
#include "engine/interface_fixture.hpp"
#include "engine/ui/canvas.hpp"

using Stage = engine::Touch::Stage;

using TheHandOfALesson = InterfaceTest;

TEST_F(TheHandOfALesson, IsHiddenByAFingerUntilThatHasLongBeenStill) {
    _design.Register<FadeWhilePressed>();
    Show(R"({ "name": "Hand", "FadeWhilePressed": {} })");
    auto& input = _world.Root().Context().Get<engine::Input>();
    const struct {
        Stage Now;
        float X;
        int Frames;
        float Alpha;
    } steps[] = {{Stage::Began, 100, 20, 0}, {Stage::Moved, 103, 120, 1}, {Stage::Moved, 130, 20, 0},
                 {Stage::Moved, 130, 90, 0}, {Stage::Ended, 130, 20, 1},  {Stage::Began, 130, 20, 0}};
    for (const auto& [now, x, frames, alpha] : steps) {
        input.MoveFinger(0, now, {x, 200});
        Pass(frames);
        EXPECT_EQ(Get<engine::CanvasGroup>("Hand").Alpha, alpha) << x << " " << frames;
    }
}
