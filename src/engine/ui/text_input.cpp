#include "text_input.hpp"

#include <cmath>

#include "engine/core/assign.hpp"
#include "engine/core/clipboard.hpp"
#include "engine/core/world.hpp"
#include "engine/records/utf8.hpp"
#include "interface.hpp"

namespace engine {

static constexpr double RepeatAfter = 0.4, RepeatEvery = 0.04, BlinkSeconds = 1.06, DoubleTapSeconds = 0.3;
static constexpr float CaretWidth = 4, CaretHeight = 1.2f;  // canvas units; share of the letters' size
static constexpr std::size_t MaxPastedBytes = 4096;

static std::u32string charactersOf(std::string_view utf8) {
    std::u32string characters;
    while (!utf8.empty()) characters += TakeCharacter(utf8);
    return characters;
}

static std::string utf8Of(std::u32string_view characters) {
    std::string utf8;
    for (const char32_t character : characters) Append(utf8, character);
    return utf8;
}

void TextInput::Construct(const Input& input, Interface& interface, Pointers& pointers, Clipboard& clipboard,
                          World& world) {
    _input = &input;
    _interface = &interface;
    _pointers = &pointers;
    _clipboard = &clipboard;
    _time = &world.Clock();
    Line->Style.Markup = nullptr;  // a player's text is shown as it is
    Line->Style.IsWrapped = false;
}

void TextInput::OnStart() {
    Rect::In(Owner()).LayOutNow();
    showState();
}

void TextInput::SetText(const std::string& text) {
    if (text == _text) return;
    _anchor = 0;
    _caret = charactersOf(_text).size();
    replaceSelection(text);
}

bool TextInput::HasFocus() const { return _interface->Focus == &Owner(); }

void TextInput::Focus() {
    if (HasFocus() || !CanBeUsed()) return;
    if (_interface->Focus) _interface->Focus->Get<TextInput>()->Unfocus();
    _interface->Focus = &Owner();
    _pressElsewhere = _pointers->OnAnyPress.Subscribe(this, [this](const Ref<Node>& pressed) {
        if (!pressed || !pressed->IsWithin(Owner())) Unfocus();
    });
    _listening = Start(listen());
    moveCaret(charactersOf(_text).size(), Selection::Ends);
    OnFocused(true);
}

void TextInput::Unfocus() {
    _pressElsewhere.End();
    _listening.Stop();
    if (!HasFocus()) return;
    _interface->Focus = nullptr;
    if (IsDestroyed()) return;
    moveCaret(0, Selection::Ends);
    OnFocused(false);
}

void TextInput::OnPointerClick(const Pointer& pointer) {
    if (!CanBeUsed()) return;
    const std::size_t place = placeAt(pointer.Position);
    const bool isDouble = _time->Real - std::exchange(_tappedAt, _time->Real) < DoubleTapSeconds && place == _caret;
    Focus();
    moveCaret(isDouble ? 0 : place, _input->IsHeld(Key::Shift) ? Selection::Grows : Selection::Ends);
    if (isDouble) moveCaret(charactersOf(_text).size(), Selection::Grows);
}

void TextInput::OnBeginDrag(const Pointer& pointer) {
    const std::size_t place = placeAt(pointer.Start);
    Focus();
    moveCaret(place, Selection::Ends);
}

// Begins in the next frame, so that the key that gave it the focus is not written.
Routine TextInput::listen() {
    while (true) {
        co_await NextFrame();
        if (!CanBeUsed()) Unfocus();
        else Guard(typeid(TextInput), [this] { obeyKeys(); });
        const bool isLit = _caret != _anchor || std::fmod(_time->Real - _movedAt, BlinkSeconds) < BlinkSeconds / 2;
        if (_mark) _mark->SetEnabled(isLit && HasFocus());
    }
}

void TextInput::obeyKeys() {
    if (!_input->Typed().empty()) replaceSelection(_input->Typed());
    if (strikes(Key::Backspace)) erase(neighbour(-1));
    if (strikes(Key::Delete)) erase(neighbour(1));

    const Selection selection = _input->IsHeld(Key::Shift) ? Selection::Grows : Selection::Ends;
    const bool leavesSelection = _caret != _anchor && selection == Selection::Ends;
    const std::size_t end = charactersOf(_text).size();
    if (strikes(Key::Left)) moveCaret(leavesSelection ? std::min(_caret, _anchor) : neighbour(-1), selection);
    if (strikes(Key::Right)) moveCaret(leavesSelection ? std::max(_caret, _anchor) : neighbour(1), selection);
    if (_input->WasPressed(Key::Home)) moveCaret(0, selection);
    if (_input->WasPressed(Key::End)) moveCaret(end, selection);
    if (_input->IsHeld(Key::Control)) obeyShortcuts();

    // The handler of the back key comes earlier in the frame. It sees that there is a focus, and ignores the key.
    if (_input->WasReleased(Key::Escape)) Unfocus();
    if (!_input->WasPressed(Key::Enter)) return;
    if (!KeepsFocus) Unfocus();
    OnSubmitted(std::string(_text));
}

void TextInput::obeyShortcuts() {
    const std::u32string text = charactersOf(_text);
    if (_input->WasPressed(Key::A)) {
        _anchor = 0;
        moveCaret(text.size(), Selection::Grows);
    }
    if (_input->WasPressed(Key::C) && _caret != _anchor && !IsHidden) {
        const std::size_t first = std::min(_caret, _anchor);
        _clipboard->SetText(utf8Of(text.substr(first, std::max(_caret, _anchor) - first)));
    }
    if (_input->WasPressed(Key::V)) {
        const std::string pasted = _clipboard->Text().substr(0, MaxPastedBytes);
        if (!pasted.empty()) replaceSelection(pasted);
    }
}

// True when the key is pressed, and then repeatedly while it is held.
bool TextInput::strikes(Key key) {
    const bool isNew = _input->WasPressed(key);
    if (!isNew && !(key == _repeated && _input->IsHeld(key) && _time->Real >= _repeatAt)) return false;
    _repeated = key;
    _repeatAt = _time->Real + (isNew ? RepeatAfter : RepeatEvery);
    return true;
}

// The place one character before or after the caret; with Control, one word.
std::size_t TextInput::neighbour(int direction) const {
    const std::u32string text = charactersOf(_text);
    const std::size_t last = direction < 0 ? 0 : text.size();
    if (_caret == last) return last;
    std::size_t place = _caret + direction;
    const auto beginsWord = [&] { return !IsHidden && text[place - 1] == ' ' && text[place] != ' '; };
    while (_input->IsHeld(Key::Control) && place != last && !beginsWord()) place += direction;
    return place;
}

void TextInput::erase(std::size_t upTo) {
    if (_caret == _anchor) _anchor = upTo;
    replaceSelection("");
}

void TextInput::replaceSelection(const std::string& written) {
    std::u32string text = charactersOf(_text), piece = charactersOf(written);
    const std::size_t first = std::min(_caret, _anchor);
    text.erase(first, std::max(_caret, _anchor) - first);
    std::erase_if(piece, IsControl);
    if (Limit > 0) piece.resize(std::clamp<int>(Limit - int(text.size()), 0, piece.size()));

    const std::string changed = utf8Of(text.insert(first, piece));
    const bool isNew = Assign(_text, changed);
    moveCaret(HasFocus() ? first + piece.size() : 0, Selection::Ends);
    if (isNew) OnChanged(changed);
}

void TextInput::moveCaret(std::size_t place, Selection selection) {
    _caret = place;
    if (selection == Selection::Ends) _anchor = place;
    _movedAt = _time->Real;
    showState();
}

std::size_t TextInput::placeAt(glm::vec2 pixel) const {
    const Rect& rect = Rect::In(Line->Owner());
    const std::size_t byte = Line->ByteAt(rect.FromPixels(pixel) - rect.LowerLeft(), rect.Size());
    return charactersOf(std::string_view(Line->Text).substr(0, byte)).size();
}

// Makes the label as long as its text, so that this neither shrinks nor breaks, and moves it to keep the caret visible.
void TextInput::showState() {
    std::u32string shown = charactersOf(_text);
    if (IsHidden) shown.assign(shown.size(), U'\u2022');
    Line->SetText(utf8Of(shown));
    if (Placeholder) (*Placeholder)->SetActive(shown.empty());

    Rect& rect = Rect::In(Line->Owner());
    const glm::vec2 window = rect.Above()->Size();
    const float excess = std::max(Line->PreferredSize(INFINITY).x + CaretWidth - window.x, 0.f);
    const auto penAt = [&](std::size_t place) {
        return Line->PenAt(utf8Of(shown.substr(0, place)).size(), {window.x + excess, window.y}).x;
    };
    const float caret = penAt(_caret);
    _scroll = std::clamp(std::min(std::max(_scroll, caret + CaretWidth - window.x), caret), 0.f, excess);
    rect.SetOffsets({-_scroll, 0}, {excess - _scroll, 0});
    if (HasFocus() || _mark) showMark(caret - _scroll, penAt(_anchor) - _scroll);
}

void TextInput::showMark(float caret, float anchor) {
    if (!_mark) {
        _mark = &Line->Owner().Parent()->AddChild("Caret").Add<Image>();
        _mark->Owner().SetIndex(0);  // behind the letters
    }
    _mark->SetEnabled(HasFocus());
    _mark->Tint = _caret == _anchor ? Line->Fill.value_or(Line->Style.Fill) : SelectionColour;
    const float height = CaretHeight * (Line->Size > 0 ? Line->Size : Line->Style.Size);
    Rect& rect = Rect::In(_mark->Owner());
    rect.SetAnchorMin({0, 0.5f});
    rect.SetAnchorMax({0, 0.5f});
    rect.SetOffsets({std::min(caret, anchor), -height / 2},
                    {_caret == _anchor ? caret + CaretWidth : std::max(caret, anchor), height / 2});
}

}
