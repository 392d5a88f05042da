#include "adjusters.hpp"
#include "engine/core/assign.hpp"

#include "canvas.hpp"
#include "image.hpp"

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

Anchoring Anchoring::Of(const Rect& rect) {
    return {rect.AnchorMin(), rect.AnchorMax(), rect.Pivot(), rect.SizeDelta(), rect.AnchoredPosition()};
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
    const auto due = [&]<class T>(std::optional<T> Values::*value, const std::type_identity_t<T>& present) {
        if (wanted.*value && !(other.*value)) other.*value = present;
        return (wanted.*value).value_or(present);
    };
    const auto follow = [&]<class T>(std::optional<T> Values::*value, T& field) { field = due(value, field); };

    Node& node = *_target;
    if (wanted.Parent) node.SetParent(*due(&Values::Parent, node.Parent()));
    if (wanted.Rect) due(&Values::Rect, Anchoring::Of(Rect::In(node))).GiveTo(Rect::In(node));
    Placement place = node.Local();
    follow(&Values::Scale, place.Scale);
    node.Place(place);
    if (auto* image = node.Get<Image>()) follow(&Values::Sprite, image->Sprite);
    if (auto* element = node.Get<LayoutElement>()) follow(&Values::PreferredWidth, element->PreferredWidth);
    if (auto* fit = node.Get<AspectFit>()) follow(&Values::AspectMode, fit->Mode);
    if (auto* block = node.Get<Block>()) follow(&Values::IsWide, block->IsWide);
    if (auto* canvas = node.Get<Canvas>())
        canvas->SetReference(due(&Values::Reference, canvas->Reference()), due(&Values::Match, canvas->Match()));
    if (Rect* rect = Rect::Of(node)) rect->AskForLayout();
    node.SetActive(due(&Values::Active, node.IsSwitchedOn()));
    wanted.Calls();
}

}
