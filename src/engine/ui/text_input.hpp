#pragma once
#include "control.hpp"
#include "engine/core/input.hpp"
#include "image.hpp"
#include "label.hpp"
#include "pointers.hpp"

namespace engine {

class Clipboard;

// One line of text that the player writes. A tap gives it the keyboard; Enter, Escape or a press elsewhere takes it
// away. Control with A, C and V selects all, copies and pastes. The label fills a masked rectangle, in which a long
// text moves along with the caret.
//     { "name": "Name", "Image": { ... }, "TextInput": { "Line": "#Line", "Placeholder": "#Hint", "Limit": 16 },
//     "children": [
//         { "name": "Window", "Rect": { "left": 26, "right": 26 }, "Mask": {}, "children": [
//             { "name": "Hint", "Label": { ... } }, { "name": "Line", "Label": { ... } } ] } ] }
class TextInput : public Control, public PressHandler, public DragHandler {
public:
    void Construct(const Input& input, Interface& interface, Pointers& pointers, Clipboard& clipboard, World& world);

    Ref<Label> Line;
    std::optional<Ref<Node>> Placeholder;  // visible while the text is empty
    int Limit = 0;                         // greatest number of characters; 0: no limit
    bool IsHidden = false;                 // shows dots instead of the text
    bool KeepsFocus = false;               // keeps the keyboard after Enter, as in a chat
    Colour SelectionColour{0.18f, 0.64f, 0.85f, 0.35f};

    Event<std::string> OnChanged;    // after a change by the player or by code
    Event<std::string> OnSubmitted;  // raised by Enter
    Event<bool> OnFocused;

    const std::string& Text() const { return _text; }
    void SetText(const std::string& text);  // removes control characters, and cuts the text to the limit
    void Focus();
    void Unfocus();
    bool HasFocus() const;

private:
    void OnStart() override;
    void OnDisabled() override { Unfocus(); }
    void OnPointerClick(const Pointer& pointer) override;
    bool TakesDrag(glm::vec2 way) const override { return CanBeUsed() && std::abs(way.x) > std::abs(way.y); }
    void OnBeginDrag(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override { moveCaret(placeAt(pointer.Position), Selection::Grows); }
    void showState() override;

    enum class Selection { Ends, Grows };
    Routine listen();
    void obeyKeys();
    void obeyShortcuts();
    bool strikes(Key key);
    void erase(std::size_t upTo);
    void replaceSelection(const std::string& text);
    void moveCaret(std::size_t place, Selection selection);
    std::size_t neighbour(int direction) const;
    std::size_t placeAt(glm::vec2 pixel) const;
    void showMark(float caret, float anchor);

    const Input* _input = nullptr;
    Interface* _interface = nullptr;
    Pointers* _pointers = nullptr;
    Clipboard* _clipboard = nullptr;
    const Time* _time = nullptr;

    std::string _text;
    std::size_t _caret = 0, _anchor = 0;  // counted in characters; the text between them is selected
    float _scroll = 0;
    Ref<Image> _mark;  // shows the caret, or the selection
    RoutineHandle _listening;
    Subscription _pressElsewhere;
    Key _repeated = Key::Escape;
    double _repeatAt = 0, _movedAt = 0, _tappedAt = -1;
    DESCRIBE(TextInput,
             (Line, Placeholder, Limit, IsHidden, KeepsFocus, SelectionColour, OnChanged, OnSubmitted, OnFocused, _text,
              SetText, Focus, Unfocus),
             Control)
};

}
