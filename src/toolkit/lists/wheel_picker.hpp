#pragma once
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll_view.hpp"
#include "scenic_list.hpp"

// Lets the scroll view on its node turn endlessly through some values, and stop on one of them. The content repeats the
// first values after the last one and the last ones before the first, so the jump from one end to the other is
// invisible. Positions are those of the scroll view: 1 is the top, 0 the bottom.
class WheelPickerMotion : public engine::Component {
public:
    void SetItemCount(int count);
    void ScrollTo(int item, bool animated);  // -1 is the last item
    void ScrollToPosition(float position, bool animated);
    int ItemAt(float position) const;
    int CurrentItem() const { return ItemAt(position()); }
    int ChildAt(float position) const;  // index among all rows, including the repeated ones at both ends
    int CurrentChild() const { return ChildAt(position()); }

    int PaddingRows() const { return paddingRows; }
    int DisplayRows() const { return 2 * paddingRows + 1; }
    float RowHeight() const;

    engine::Event<int> OnSettled;

private:
    void OnCreated() override;
    void OnLateFrame(float seconds) override;
    int Order() const override { return 1; }  // runs after the scroll view has moved
    void wrap();
    void approachTarget(float seconds);
    void setPosition(float position);
    float position() const { return scrollRect->Position().y; }
    float itemHeight() const { return 1.f / (_itemCount + 1); }  // as a share of the scroll range

    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::Rect> selection;  // the highlight of the middle row
    int paddingRows = 0;                  // rows above the middle one; the same number is below it
    bool snap = true;
    float snapThreshold = 3;  // canvas units per second
    float autoScrollThreshold = 0.005f;
    float autoScrollSpeed = 5;

    int _itemCount = 0;
    float _lastPosition = 1;
    std::optional<float> _target;  // the end of an animated scroll; empty without one
    bool _needsSnap = false;
    DESCRIBE(WheelPickerMotion,
             (scrollRect, selection, paddingRows, snap, snapThreshold, autoScrollThreshold, autoScrollSpeed))
};

// A drum of values. The one in the middle is selected. It needs a WheelPickerMotion on its node.
template <class T> class WheelPicker : public ScenicList<T> {
public:
    void Construct() { this->Keep(_motion->OnSettled.Subscribe({this, &WheelPicker::onSettled})); }

    // Replaces all values, and selects the first.
    void Add(const std::vector<T>& values) override {
        Clear();
        _items = values;
        const int count = ItemCount();
        if (count == 0) return;
        const int copies = _motion->PaddingRows() + 1;
        std::vector<T> rows;
        for (int row = -copies; row < count + copies; ++row) rows.push_back(_items[(row % count + count) % count]);
        ScenicList<T>::Add(rows);
        _motion->SetItemCount(count);
        ScrollTo(0, false);
    }
    void Clear() override {
        ScenicList<T>::Clear();
        _items.clear();
        _motion->SetItemCount(0);
    }
    void ScrollTo(int item, bool animated) { _motion->ScrollTo(item, animated); }
    int CurrentItem() const { return _motion->CurrentItem(); }
    int CurrentChild() const { return _motion->CurrentChild(); }
    int ItemCount() const { return int(_items.size()); }

    engine::Event<int, T> OnSelected;  // the index and the value that has stopped in the middle

private:
    void onItemAdded(ScenicListItem<T>& row) override { engine::Rect::In(row.Owner()).SetHeight(_motion->RowHeight()); }
    void onSettled(int item) { OnSelected(item, _items[item]); }

    engine::Ref<WheelPickerMotion> _motion;
    std::vector<T> _items;
    DESCRIBE(WheelPicker, (_motion), ScenicList<T>)
};

class WheelColorPicker : public WheelPicker<engine::Colour> {
    DESCRIBE(WheelColorPicker, (), WheelPicker<engine::Colour>)
};

class WheelColorPickerItem : public ScenicListItem<engine::Colour> {
    void onSet(const engine::Colour& value) override { image->Tint = value; }
    engine::Ref<engine::Image> image;
    DESCRIBE(WheelColorPickerItem, (image), ScenicListItem<engine::Colour>)
};

class WheelImagePicker : public WheelPicker<engine::SpriteName> {
    DESCRIBE(WheelImagePicker, (), WheelPicker<engine::SpriteName>)
};

class WheelImagePickerItem : public ScenicListItem<engine::SpriteName> {
    void onSet(const engine::SpriteName& value) override { image->Sprite = value; }
    engine::Ref<engine::Image> image;
    DESCRIBE(WheelImagePickerItem, (image), ScenicListItem<engine::SpriteName>)
};

class WheelStringPicker : public WheelPicker<std::string> {
    DESCRIBE(WheelStringPicker, (), WheelPicker<std::string>)
};

class WheelStringPickerItem : public ScenicListItem<std::string> {
    void onSet(const std::string& value) override { text->SetText(value); }
    engine::Ref<engine::Label> text;
    DESCRIBE(WheelStringPickerItem, (text), ScenicListItem<std::string>)
};
