#include "adjusters.hpp"

#include "canvas.hpp"
#include "engine/core/assign.hpp"
#include "image.hpp"
#include "label.hpp"

namespace engine {

void OrientationStateAdjuster::OnStart() {
    const Callback<> check{this, &OrientationStateAdjuster::checkOrientation};
    Keep(_orientationChecker->OnDeviceOrientationChange.Subscribe(check));
    Keep(_orientationChecker->OnDeviceSizeChange.Subscribe(check));
    checkOrientation();
}

void OrientationStateAdjuster::checkOrientation() {
    if (_devices == (_orientationChecker->IsTabletSize() ? Devices::Phones : Devices::Tablets)) return;
    const bool lies = _orientationChecker->AspectRatio() > _aspectThreshhold;
    const Orientation orientation = lies ? Orientation::Landscape : Orientation::Portrait;
    if (Assign(_applied, orientation)) adjust(orientation);
}

// A layout group or a SizeKeeper may have moved and resized the rectangle. They will do so again, so what counts is how
// it was before.
Anchoring Anchoring::Of(const Rect& rect) {
    Anchoring own{rect.AnchorMin(), rect.AnchorMax(), rect.Pivot(), rect.SizeDelta(), rect.AnchoredPosition()};
    for (int axis = 0; axis < 2; ++axis) {
        const float length = rect.OwnLength(axis);
        if (own.AnchorMin[axis] != own.AnchorMax[axis]) continue;
        if (length >= 0) {
            const float growth = std::exchange(own.SizeDelta[axis], length) - length;
            own.AnchoredPosition[axis] -= (own.Pivot[axis] - own.AnchorMin[axis]) * growth;
        } else {
            own.AnchorMin[axis] = own.SizeDelta[axis] = own.AnchoredPosition[axis] = 0;
            own.AnchorMax[axis] = 1;
        }
    }
    return own;
}

void Anchoring::GiveTo(Rect& rect) const {
    rect.SetAnchorMin(AnchorMin);
    rect.SetAnchorMax(AnchorMax);
    rect.SetPivot(Pivot);
    rect.SetSizeDelta(SizeDelta);
    rect.SetAnchoredPosition(AnchoredPosition);
}

void OrientationValues::adjust(Orientation orientation) {
    Values& wanted = orientation == Orientation::Landscape ? Landscape : Portrait;
    Values& other = orientation == Orientation::Landscape ? Portrait : Landscape;
    // Returns the value for this orientation. If the other orientation has no value of its own, it gets the present
    // one, which is replaced now.
    const auto due = [&]<class T>(std::optional<T> Values::* value, const std::type_identity_t<T>& present) {
        if (wanted.*value && !(other.*value)) other.*value = present;
        return (wanted.*value).value_or(present);
    };
    const auto follow = [&]<class T>(std::optional<T> Values::* value, T& field) { field = due(value, field); };

    Node& node = *_target;
    if (wanted.Parent) node.SetParent(*due(&Values::Parent, node.Parent()));
    if (wanted.Rect) due(&Values::Rect, Anchoring::Of(Rect::In(node))).GiveTo(Rect::In(node));
    Placement place = node.Local();
    follow(&Values::Scale, place.Scale);
    node.Place(place);
    if (auto* image = node.Get<Image>()) follow(&Values::Sprite, image->Sprite);
    if (auto* label = node.Get<Label>()) follow(&Values::Align, label->Align);
    if (auto* group = node.Get<LayoutGroup>()) {
        follow(&Values::Align, group->Align);
        follow(&Values::Padding, group->Padding);
    }
    if (auto* line = node.Get<LineGroup>()) follow(&Values::Spacing, line->Spacing);
    if (auto* column = node.Get<VerticalGroup>()) follow(&Values::Columns, column->Columns);
    if (auto* grid = node.Get<GridGroup>()) follow(&Values::Columns, grid->Columns);
    if (auto* element = node.Get<LayoutElement>()) {
        follow(&Values::PreferredWidth, element->PreferredWidth);
        follow(&Values::IgnoresLayout, element->IgnoresLayout);
    }
    if (auto* fit = node.Get<AspectFit>()) follow(&Values::AspectMode, fit->Mode);
    if (auto* block = node.Get<Block>()) follow(&Values::IsWide, block->IsWide);
    if (Rect* rect = Rect::Of(node)) rect->AskForLayout();
    node.SetActive(due(&Values::Active, node.IsSwitchedOn()));
    wanted.Calls();
}

}
