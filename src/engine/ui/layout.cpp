#include "layout.hpp"

#include <algorithm>
#include <numeric>

#include "graphic.hpp"

namespace engine {

// Laying out one rectangle may resize others, which are then laid out in the next round. If rectangles resize each
// other without end, this stops after 16 rounds.
void Layouts::Update() {
    for (int round = 0; round < 16 && !_waiting.empty(); ++round) {
        const std::vector<Ref<Rect>> roots = std::exchange(_waiting, {});
        for (const Ref<Rect>& root : roots)
            if (root) root->_isWaiting = false;
        for (int axis = 0; axis < 2; ++axis)  // widths come first, because heights depend on them
            for (const Ref<Rect>& root : roots)
                if (root && root->IsOn()) root->layOut(axis);
    }
}

void Rect::LayOutNow() { _layouts->Update(); }

// The size of every group around this rectangle might change, too. So the outermost group is laid out.
void Rect::AskForLayout() {
    Rect* outermost = this;
    for (Rect* rect = this; rect && (rect == this || rect->Has.Layout); rect = rect->Above()) {
        for (Axis& each : rect->_axes) each.IsMeasured = each.IsLaidOut = false;
        outermost = rect;
    }
    outermost->wait();
}

void Rect::wait() {
    if (_isWaiting || !_layouts || !(Has.Layout || Has.Keeper)) return;
    _isWaiting = true;
    _layouts->Add(*this);
}

const Wish& Rect::Wants(int axis) {
    if (!_axes[axis].IsMeasured) _axes[axis].Wish = measure(axis);
    _axes[axis].IsMeasured = true;
    return _axes[axis].Wish;
}

Wish Rect::measure(int axis) {
    Wish wish;
    if (Has.Layout) wish = Has.Layout->Measure(axis);
    const float width = axis == 0 ? std::numeric_limits<float>::infinity() : _size.x;
    for (const Ref<Graphic>& graphic : Has.Graphics)
        if (graphic) wish.Preferred = std::max(wish.Preferred, graphic->PreferredSize(width)[axis]);
    const bool followsContent = Has.Keeper && Has.Keeper->Keeps(axis);
    if (_axes[axis].Own >= 0 && !followsContent) wish = {_axes[axis].Own, _axes[axis].Own};
    wish.IsOwn = _axes[axis].Own >= 0 || followsContent;
    if (Has.Element) Has.Element->Correct(wish, axis);
    wish.Preferred = std::max(wish.Preferred, wish.Min);
    return wish;
}

void Rect::layOut(int axis) {
    if (_axes[axis].IsLaidOut) return;
    if (Has.Keeper && Has.Keeper->IsOn()) Has.Keeper->Keep(*this, axis);
    _axes[axis].IsLaidOut = true;
    if (!Has.Layout || !Has.Layout->IsOn()) return;
    Has.Layout->Arrange(axis);
    for (const auto& node : Owner().Children()) {
        Rect& child = *Of(*node);
        child.layOut(axis);
        // The child may have a new height.
        if (!child._axes[1].IsMeasured) _axes[1].IsMeasured = _axes[1].IsLaidOut = false;
    }
}

void Rect::Put(int axis, float start, float length) {
    const float pivot = axis == 0 ? _pivot.x : 1 - _pivot.y;
    const float position = start + pivot * length;
    _anchorMin[axis] = _anchorMax[axis] = axis;
    _sizeDelta[axis] = length;
    _anchoredPosition[axis] = axis == 0 ? position : -position;
    place();
}

void Rect::Resize(int axis, float length) {
    const float growth = length - _size[axis];
    _sizeDelta[axis] += growth;
    if (_anchorMin[axis] == _anchorMax[axis]) _anchoredPosition[axis] += (_pivot[axis] - _anchorMin[axis]) * growth;
    place();
}

void LayoutGroup::OnEnabled() { Rect::In(Owner()).AskForLayout(); }
void LayoutGroup::OnDisabled() { Rect::In(Owner()).AskForLayout(); }

std::vector<Rect*> LayoutGroup::children() const {
    std::vector<Rect*> children;
    children.reserve(Owner().Children().size());
    for (const auto& node : Owner().Children()) {
        Rect* child = Rect::Of(*node);
        const bool ignoresLayout = child->Has.Element && child->Has.Element->IgnoresLayout;
        if (child->IsOn() && !child->IsDestroyed() && !ignoresLayout) children.push_back(child);
    }
    return children;
}

float LayoutGroup::padding(int axis) const {
    return axis == 0 ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;
}
float LayoutGroup::room(int axis) const { return Rect::Of(Owner())->Size()[axis] - padding(axis); }

float LayoutGroup::start(int axis, float used) const {
    const int place = axis == 0 ? int(Align) % 3 : int(Align) / 3;
    return (axis == 0 ? Padding.Left : Padding.Top) + (room(axis) - used) * place / 2;
}

Wish LineGroup::Measure(int axis) {
    const std::vector<Rect*> line = children();
    Wish longest, all;
    for (Rect* child : line) {
        const Wish& wish = child->Wants(axis);
        longest.Min = std::max(longest.Min, wish.Min);
        longest.Preferred = std::max(longest.Preferred, wish.Preferred);
        all.Min += wish.Min;
        all.Preferred += wish.Preferred;
    }
    if (IsEven) all = {longest.Min * line.size(), longest.Preferred * line.size()};
    const Wish& wish = axis == _axis ? all : longest;
    const float rest = padding(axis) + (axis == _axis ? gaps(line.size()) : 0);
    return {wish.Min + rest, wish.Preferred + rest};
}

void LineGroup::Arrange(int axis) {
    const std::vector<Rect*> line = children();
    if (axis != _axis) {
        for (Rect* child : line) {
            const Wish& wish = child->Wants(axis);
            const float length = wish.IsOwn ? wish.Preferred : room(axis);
            child->Put(axis, start(axis, length), length);
        }
        return;
    }
    std::vector<Wish> wishes;
    for (Rect* child : line) wishes.push_back(child->Wants(axis));
    const std::vector<float> lengths = this->lengths(wishes);
    float place = start(axis, std::accumulate(lengths.begin(), lengths.end(), gaps(line.size())));
    for (std::size_t i = 0; i < line.size(); ++i) {
        line[i]->Put(axis, place, lengths[i]);
        place += lengths[i] + Spacing;
    }
}

// Each child gets its preferred size. Free room goes to the flexible ones. If there is too little room, all shrink
// towards their minimum.
std::vector<float> LineGroup::lengths(const std::vector<Wish>& line) const {
    const float room = this->room(_axis) - gaps(line.size());
    if (IsEven) return std::vector(line.size(), room / line.size());
    Wish all;
    for (const Wish& wish : line) {
        all.Min += wish.Min;
        all.Preferred += wish.Preferred;
        all.Flexible += wish.Flexible;
    }
    const float left = room - all.Preferred;
    const float growth = left > 0 && all.Flexible > 0 ? left / all.Flexible : 0;
    const float squeeze = left < 0 ? std::min(1.f, left / (all.Min - all.Preferred)) : 0;
    std::vector<float> lengths;
    for (const Wish& wish : line)
        lengths.push_back(std::lerp(wish.Preferred, wish.Min, squeeze) + growth * wish.Flexible);
    return lengths;
}

static bool isWholeRow(const Rect& child) { return child.Has.Element && child.Has.Element->IsWholeRow; }

std::vector<VerticalGroup::Row> VerticalGroup::rows() const {
    std::vector<Row> rows;
    bool isFull = true;
    for (Rect* child : children()) {
        if (isFull || isWholeRow(*child)) rows.emplace_back();
        rows.back().push_back(child);
        isFull = isWholeRow(*child) || int(rows.back().size()) >= Columns;
    }
    return rows;
}

Wish VerticalGroup::heightOf(const Row& row) {
    Wish height;
    for (Rect* child : row) {
        const Wish& wish = child->Wants(1);
        height.Min = std::max(height.Min, wish.Min);
        height.Preferred = std::max(height.Preferred, wish.Preferred);
        height.Flexible = std::max(height.Flexible, wish.Flexible);
    }
    return height;
}

Wish VerticalGroup::Measure(int axis) {
    if (Columns <= 1) return LineGroup::Measure(axis);
    const std::vector<Row> rows = this->rows();
    Wish all;
    if (axis == 1) {
        all = {gaps(rows.size()), gaps(rows.size())};
        for (const Row& row : rows) {
            const Wish height = heightOf(row);
            all.Min += height.Min;
            all.Preferred += height.Preferred;
        }
    } else
        for (Rect* child : children()) {
            const int cells = isWholeRow(*child) ? 1 : Columns;
            const Wish& wish = child->Wants(0);
            all.Min = std::max(all.Min, wish.Min * cells + gaps(cells));
            all.Preferred = std::max(all.Preferred, wish.Preferred * cells + gaps(cells));
        }
    return {all.Min + padding(axis), all.Preferred + padding(axis)};
}

void VerticalGroup::Arrange(int axis) {
    if (Columns <= 1) return LineGroup::Arrange(axis);
    const std::vector<Row> rows = this->rows();
    if (axis == 1) {
        std::vector<Wish> wishes;
        for (const Row& row : rows) wishes.push_back(heightOf(row));
        const std::vector<float> heights = lengths(wishes);
        float place = start(1, std::accumulate(heights.begin(), heights.end(), gaps(rows.size())));
        for (std::size_t i = 0; i < rows.size(); ++i) {
            for (Rect* child : rows[i]) child->Put(1, place, heights[i]);
            place += heights[i] + Spacing;
        }
        return;
    }
    const float column = (room(0) - gaps(Columns)) / Columns;
    for (const Row& row : rows)
        for (std::size_t i = 0; i < row.size(); ++i) {
            const float cell = isWholeRow(*row[i]) ? room(0) : column;
            const Wish& wish = row[i]->Wants(0);
            const float length = wish.IsOwn ? wish.Preferred : cell;
            row[i]->Put(0, Padding.Left + i * (column + Spacing) + (cell - length) * (int(Align) % 3) / 2, length);
        }
}

int GridGroup::columns() const {
    if (Columns > 0) return Columns;
    return std::max(1, int((room(0) + Spacing.x) / (Cell.x + Spacing.x) + 0.001f));
}

float GridGroup::length(int axis, int cells) const { return cells * (Cell[axis] + Spacing[axis]) - Spacing[axis]; }

Wish GridGroup::Measure(int axis) {
    const int count = children().size();
    const int cells = axis == 0 ? std::max(Columns, 1) : (count + columns() - 1) / columns();
    const float wish = std::max(length(axis, cells), 0.f) + padding(axis);
    return {wish, wish};
}

void GridGroup::Arrange(int axis) {
    const std::vector<Rect*> cells = children();
    const int columns = std::min<int>(this->columns(), cells.size());
    if (columns == 0) return;
    const int rows = (cells.size() + columns - 1) / columns;
    const bool sharesRoom = Cell[axis] <= 0;
    const float cell = sharesRoom ? (room(axis) + Spacing[axis]) / this->columns() - Spacing[axis] : Cell[axis];
    const float first = sharesRoom ? start(axis, room(axis)) : start(axis, length(axis, axis == 0 ? columns : rows));
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const int place = axis == 0 ? i % columns : i / columns;
        cells[i]->Put(axis, first + place * (cell + Spacing[axis]), cell);
    }
}

void LayoutElement::Correct(Wish& wish, int axis) const {
    const float min = axis == 0 ? MinWidth : MinHeight;
    const float preferred = axis == 0 ? PreferredWidth : PreferredHeight;
    const float flexible = axis == 0 ? FlexibleWidth : FlexibleHeight;
    if (min >= 0) wish.Min = min;
    if (preferred >= 0) {
        wish.Preferred = preferred;
        wish.Min = std::min(wish.Min, preferred);
        wish.IsOwn = true;
    }
    if (flexible >= 0) {
        wish.Flexible = flexible;
        wish.IsOwn = false;
    }
}

void ContentSize::Keep(Rect& rect, int axis) {
    if (Keeps(axis)) rect.Resize(axis, rect.Wants(axis).Preferred);
}

bool AspectFit::Keeps(int axis) const {
    return Mode != Modes::None && Mode != (axis == 0 ? Modes::HeightFollowsWidth : Modes::WidthFollowsHeight);
}

// The width is laid out before the height, so at the height both are known.
void AspectFit::Keep(Rect& rect, int axis) {
    if (axis == 0 || Mode == Modes::None) return;
    glm::vec2 size = rect.Size();
    if (const Rect* above = rect.Above(); above && Keeps(0) && Keeps(1)) size = above->Size();
    const bool isTooWide = size.x > size.y * Ratio;
    const bool followsHeight = Mode == Modes::WidthFollowsHeight ||
                               (Mode != Modes::HeightFollowsWidth && isTooWide == (Mode == Modes::FitsInside));
    if (followsHeight) size.x = size.y * Ratio;
    else size.y = size.x / Ratio;
    rect.Resize(0, size.x);
    rect.Resize(1, size.y);
}

}
