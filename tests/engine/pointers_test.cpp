/*
 * Checks which component hears of presses, hovering and drags, and in what order, for the mouse
 * and for several fingers. Small components write their name and the event into a shared journal;
 * a test shows a design, moves the pointers, lets passes go by and compares the text. Reading the
 * journal also empties it, so every comparison covers what has happened since the last one.
 */
#include "engine/ui/pointers.hpp"

#include "engine/design/register.hpp"
#include "hand_fixture.hpp"

using namespace engine;

namespace {

class Witness : public Component {
public:
    // The journal comes from the context, so the fixture has to put it there before a design with
    // such a component is shown.
    void Construct(Journal& journal) { _journal = &journal; }

protected:
    void tell(const std::string& what) { _journal->Write(Owner().Name + "." + what); }

private:
    Journal* _journal = nullptr;
    DESCRIBE(Witness, ())
};

class Pressed : public Witness, public PressHandler {
    void OnPointerDown(const Pointer&) override {
        // Written before the error is thrown, so the journal shows the event even when it fails.
        tell("down");
        if (Fails) throw std::runtime_error("it broke");
    }
    void OnPointerUp(const Pointer&) override { tell("up"); }
    void OnPointerClick(const Pointer&) override { tell("click"); }
    // Listed in DESCRIBE, which lets a design set it.
    bool Fails = false;
    DESCRIBE(Pressed, (Fails), Witness)
};

class Hovered : public Witness, public HoverHandler {
    void OnPointerEnter(const Pointer&) override { tell("enter"); }
    void OnPointerExit(const Pointer&) override { tell("exit"); }
    DESCRIBE(Hovered, (), Witness)
};

class Dragged : public Witness, public DragHandler {
    void OnBeginDrag(const Pointer&) override { tell("begin"); }
    // The movement since the last event, cut to a whole number, becomes part of the word, as in
    // "drag-20".
    void OnDrag(const Pointer& pointer) override { tell("drag" + std::to_string(int(pointer.Movement.x))); }
    void OnEndDrag(const Pointer&) override { tell("end"); }
    DESCRIBE(Dragged, (), Witness)
};

class Pointing : public HandTest {
protected:
    Pointing() {
        _design.Register<Pressed, Hovered, Dragged>();
        _world.Root().Context().Instance(_journal);
    }
    // Lets a pass go by after every change, so two fingers handled with it never act in the same
    // pass.
    void touch(int finger, Touch::Stage stage, const std::string& name) {
        _input.MoveFinger(finger, stage, Find(name).Position());
        Pass();
    }
};

// The icon has no handler of its own, so its presses go up to the row. Between icon and button,
// 200 units of the bare row remain.
const std::string Row = R"({ "name": "Row", "Rect": [100, 100, 600, 200], "Patch": {}, "Pressed": {}, "children": [
    { "name": "Icon", "Rect": [0, 0, 200, 200], "Patch": {} },
    { "name": "Buy", "Rect": [400, 0, 200, 200], "Patch": {}, "Pressed": {} } ] })";

}

TEST_F(Pointing, APressGoesToTheNearestHandlerAndClicksOnlyIfItEndsOverIt) {
    Show(Row);
    // From the icon, 200 to the right is still the bare row, so the row gets its click. 400 to the
    // right is the button, whose own handler is nearer, so the row gets none. 300 downwards leaves
    // everything.
    const struct {
        const char* From;
        glm::vec2 Way;
        const char* Expected;
    } cases[] = {{"Buy", {0, 0}, "Buy.down Buy.up Buy.click"},
                 {"Icon", {0, 0}, "Row.down Row.up Row.click"},
                 {"Icon", {200, 0}, "Row.down Row.up Row.click"},
                 {"Icon", {400, 0}, "Row.down Row.up"},
                 {"Buy", {0, -300}, "Buy.down Buy.up"}};
    for (const auto& [from, way, told] : cases) {
        Drag(from, way);
        EXPECT_EQ(_journal.Read(), told) << from << " " << way.x;
    }
}

TEST_F(Pointing, APressThatBecomesADragGivesNoClick) {
    Show(R"({ "name": "List", "Dragged": {}, "children": [)" + Row + R"(] },
            { "name": "Card", "Rect": [0, 900, 400, 400], "Patch": {}, "Pressed": {}, "Dragged": {} })");
    Drag("Buy", {12, 0});
    EXPECT_EQ(_journal.Read(), "Buy.down Buy.up Buy.click") << "a finger trembles";

    // The button and the list are different nodes, so the press ends before the drag begins. The
    // card handles both itself and stays pressed until the finger is lifted, still without a
    // click.
    for (const auto& [name, told] : {std::pair("Buy", "Buy.down Buy.up List.begin List.drag20 List.drag-20 List.end"),
                                     {"Card", "Card.down Card.begin Card.drag20 Card.drag-20 Card.up Card.end"}}) {
        Press(name);
        Slide({40, 0}, 2);
        Pass();
        Slide({-40, 0});
        Lift();
        EXPECT_EQ(_journal.Read(), told);
    }
}

TEST_F(Pointing, APressStaysAClickWhenTheWindowGetsAnotherHeight) {
    Show(Row);
    Press("Buy");
    const glm::vec2 place = _input.Mouse();
    // Heights count from the lower edge, so a mouse at rest gets a y that is 300 greater in the
    // taller window. That jump must count neither as a drag nor as leaving the button.
    _screen.Size.y += 300;
    _screen.OnResized();
    Pass();
    _input.MoveMouse(place + glm::vec2(0, 300));  // the mouse has not moved, seen from the upper left corner
    Pass();
    Lift();
    EXPECT_EQ(_journal.Read(), "Buy.down Buy.up Buy.click");
}

TEST_F(Pointing, WhatLetsThePointerThroughGivesEnterAndExitToWhatIsBeneath) {
    Show(R"({ "name": "Slot", "Rect": [100, 100, 400, 400], "Patch": {}, "Hovered": {} },
            { "name": "Card", "Rect": [100, 100, 400, 400], "Patch": {}, "Hovered": {}, "CanvasGroup": {} })");
    // The card lies over the slot, as it comes later. Once it lets the pointer through, the next
    // pass moves the hover to the slot although the mouse rests.
    MoveOver("Card");
    Get<CanvasGroup>("Card").CatchesPointer = false;
    Pass();
    Slide({500, 0});
    EXPECT_EQ(_journal.Read(), "Card.enter Card.exit Slot.enter Slot.exit");

    // A finger hovers just as long as it touches.
    touch(0, Touch::Stage::Began, "Slot");
    touch(0, Touch::Stage::Ended, "Slot");
    EXPECT_EQ(_journal.Read(), "Slot.enter Slot.exit");
}

TEST_F(Pointing, FingersPressSideBySideButNotTheSameThing) {
    Show(Row);
    // Finger 0 holds the button, so finger 1 causes no event there, neither when it comes nor when
    // it goes. The cancelled finger 2 ends its press on the row without a click, although it is
    // still over it.
    touch(0, Touch::Stage::Began, "Buy");
    touch(1, Touch::Stage::Began, "Buy");
    touch(2, Touch::Stage::Began, "Icon");
    touch(1, Touch::Stage::Ended, "Buy");
    touch(2, Touch::Stage::Cancelled, "Icon");
    touch(0, Touch::Stage::Ended, "Buy");
    EXPECT_EQ(_journal.Read(), "Buy.down Row.down Row.up Buy.up Buy.click");
}

TEST_F(Pointing, TheFingerThatWasPressedLastDrags) {
    Show(R"({ "name": "List", "Dragged": {}, "children": [)" + Row + R"(] },
            { "name": "Card", "Rect": [0, 900, 400, 400], "Patch": {}, "Pressed": {}, "Dragged": {} })");
    const auto move = [&](int finger, Touch::Stage stage, const std::string& name, float x) {
        _input.MoveFinger(finger, stage, glm::vec2(Find(name).Position()) + glm::vec2(x, 0));
        Pass();
    };
    using enum Touch::Stage;
    // Finger 1 takes the drag over from finger 0, which then moves to 50 unheard. When finger 1 is
    // gone, finger 0 goes on from there, so its way back to 0 counts as -50 and not as -20. On the
    // card the new press alone already ends the old drag, and the drag that goes on later begins
    // without another press.
    for (const auto& [name, taken, afterwards] :
         {std::tuple("Icon", "Row.down Row.up List.begin List.drag20 Row.down List.end Row.up List.begin List.drag30",
                     "List.drag10 List.end List.begin List.drag-50 List.end"),
          {"Card", "Card.down Card.begin Card.drag20 Card.up Card.end Card.down Card.begin Card.drag30",
           "Card.drag10 Card.up Card.end Card.begin Card.drag-50 Card.end"}}) {
        move(0, Began, name, 0);
        move(0, Moved, name, 20);
        move(1, Began, name, 0);
        move(1, Moved, name, 30);
        EXPECT_EQ(_journal.Read(), taken);
        move(0, Moved, name, 50);
        move(1, Moved, name, 40);
        move(1, Ended, name, 40);
        move(0, Moved, name, 0);
        move(0, Ended, name, 0);
        EXPECT_EQ(_journal.Read(), afterwards) << "the other one goes on when it is gone";
    }

    // Finger 0 is pressed first but slips after finger 1 has begun to drag. It loses its press on
    // the row and leaves the drag where it is, because the order of the presses counts.
    touch(0, Began, "Icon");
    touch(1, Began, "Buy");
    move(1, Moved, "Buy", 30);
    _journal.Read();
    move(0, Moved, "Icon", 20);
    move(1, Moved, "Buy", 40);
    move(1, Ended, "Buy", 40);
    move(0, Ended, "Icon", 20);
    EXPECT_EQ(_journal.Read(), "Row.up List.drag10 List.end") << "one that slips later takes nothing";

    // Both fingers move before the single pass in move(), so they act at once. The drag changes
    // hands in the first step at most; the steps to 40 and 60 add one drag each.
    for (const float x : {0, 20, 40, 60}) {
        _input.MoveFinger(0, x == 0 ? Began : Moved, glm::vec2(Find("Icon").Position()) + glm::vec2(x, 0));
        move(1, x == 0 ? Began : Moved, "Icon", x);
    }
    EXPECT_THAT(_journal.Read(), testing::EndsWith("List.end List.begin List.drag20 List.drag20 List.drag20"))
        << "two that are pressed at the same time do not take it from each other in turn";
}

TEST_F(Pointing, WhatIsSwitchedOffDestroyedOrCoveredMeanwhileGetsNoClick) {
    Show(Row + R"(, { "name": "Dim", "active": false, "Patch": {} })");
    Press("Buy");
    // Being switched off for one pass ends the press for good: after coming back the button gets
    // neither an up nor a click.
    Find("Buy").SetActive(false);
    Pass();
    Find("Buy").SetActive(true);
    Lift();
    EXPECT_EQ(_journal.Read(), "Buy.down");

    Press("Buy");
    Find("Buy").Destroy();
    Lift();
    EXPECT_EQ(_journal.Read(), "Buy.down");

    // The row is still there and hears the up, but what lies under the pointer is now the dim, so
    // there is no click.
    Press("Icon");
    Find("Dim").SetActive(true);
    Lift();
    EXPECT_EQ(_journal.Read(), "Row.down Row.up");
}

TEST_F(Pointing, TheSecondHalfOfADoubleTapDoesNotPressWhatHasAppearedUnderIt) {
    Show(R"({ "name": "All", "Rect": [0, 0, 900, 900], "children": [
        { "name": "Done", "Rect": [100, 100, 200, 200], "Patch": {}, "Pressed": {} },
        { "name": "Screen", "Rect": [0, 0, 900, 900], "Patch": {}, "active": false, "children": [
            { "name": "Cancel", "Rect": [100, 100, 200, 200], "Patch": {}, "Pressed": {} } ] } ] })");
    const std::string once = "Done.down Done.up Done.click";
    // Two quick taps on the same thing both count.
    Tap("Done");
    Tap("Done");
    EXPECT_EQ(_journal.Read(), once + " " + once);
    Find("Screen").SetActive(true);
    // The button has just appeared where the last tap was, so this tap is swallowed. The same tap
    // works after 30 passes.
    Tap("Cancel");
    EXPECT_EQ(_journal.Read(), "");
    Pass(30);
    Tap("Cancel");
    EXPECT_EQ(_journal.Read(), "Cancel.down Cancel.up Cancel.click");
}

TEST_F(Pointing, AnErrorEndsOneEventOnly) {
    Show(R"({ "name": "Buy", "Patch": {}, "Pressed": { "Fails": true } })");
    const LogCapture log;
    // The error thrown in the down event is logged, and the up and click of the same press still
    // arrive.
    Tap("Buy");
    EXPECT_EQ(_journal.Read(), "Buy.down Buy.up Buy.click");
    EXPECT_THAT(log.Text(), testing::HasSubstr("it broke"));
}
