#include "drop_down.hpp"

#include "canvas.hpp"
#include "engine/core/assign.hpp"
#include "scroll_view.hpp"

namespace engine {

static constexpr float Gap = 8, FadeSeconds = 0.15f;

void DropDown::OnCreated() {
    Button::OnCreated();
    SetIndex(_index);
}

void DropDown::OnLateFrame(float) {
    if (_cover) place();
}

void DropDown::OnDisabled() {
    Button::OnDisabled();
    close();
}

void DropDown::SetOptions(std::vector<std::string> options) {
    close();
    _options = std::move(options);
    SetIndex(_index);
}

void DropDown::SetIndex(int index) {
    index = std::max(std::min<int>(index, _options.size() - 1), 0);
    Caption->SetText(_options.empty() ? "" : _options[index]);
    if (Assign(_index, index)) OnChanged(index);
}

void DropDown::click() {
    if (_options.empty() || _cover) return;
    const Rect* canvas = &Rect::In(Owner());
    while (canvas->Above()) canvas = canvas->Above();
    _cover = &canvas->Owner().AddChild(Owner().Name + "Options");
    Button& beside = _cover->Add<Button>();
    beside.IsPlain = true;
    beside.OnClick.Add({this, &DropDown::close});

    Node& list = List.Create(*_cover);
    Node& rows = Ref(list.GetActive<LayoutGroup>())->Owner();
    fill(rows);
    _list = &Rect::In(list);
    _rows = &Rect::In(rows);
    place();
    if (ScrollView* view = rows.GetAbove<ScrollView>(); view && _index > 0)  // scrolls to the chosen row
        view->SetVerticalPosition(1 - _index / float(_options.size() - 1));

    CanvasGroup& group = CanvasGroup::In(list);
    group.Alpha = 0;
    _tweens->Start(ChangeTo(group, &CanvasGroup::Alpha, 1, FadeSeconds).InRealTime());
    Button::click();
}

void DropDown::fill(Node& rows) {
    for (int index = 0; index < std::ssize(_options); ++index) {
        Toggle& row = Row.Create(rows);
        row.Owner().Name = _options[index];
        for (Label* label : row.Owner().GetAll<Label>()) label->SetText(_options[index]);
        row.SetCheckedSilently(index == _index);
        row.OnClick.Add([this, index] {
            close();
            SetIndex(index);
        });
    }
}

// Makes the list as wide as the button and no higher than its rows. It goes below the button if it fits there, else
// above or below it, where there is more room.
void DropDown::place() {
    Rect &list = *_list, &rows = *_rows;
    const Rect &own = Rect::In(Owner()), &cover = *list.Above();
    const auto corner = [&](glm::vec2 share) {
        const glm::vec2 point = glm::vec2(Owner().Local().Position) + own.LowerLeft() + share * own.Size();
        return cover.FromPixels(own.Above()->ToPixels() * glm::vec3(point, 1)) - cover.LowerLeft();
    };
    const glm::vec2 lowerLeft = corner({0, 0}), upperRight = corner({1, 1});
    const float roomBelow = lowerLeft.y - 2 * Gap, roomAbove = cover.Size().y - upperRight.y - 2 * Gap;

    list.LayOutNow();
    const float unused = &rows == &list ? 0 : std::max(rows.Above()->Size().y - rows.Size().y, 0.f);
    const float height = std::min(list.Size().y - unused, std::max(roomBelow, roomAbove));
    const float bottom = height <= roomBelow ? lowerLeft.y - Gap - height : upperRight.y + Gap;
    list.SetAnchorMin({0, 0});
    list.SetAnchorMax({0, 0});
    list.SetOffsets({lowerLeft.x, bottom}, {upperRight.x, bottom + height});
}

void DropDown::close() {
    if (_cover) _cover->Destroy();
}

}
