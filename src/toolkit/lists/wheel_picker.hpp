#pragma once
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll_view.hpp"
#include "scenic_list.hpp"

// Turns the scroll view on its node endlessly through a number of values, and lets it come to rest on one of them.
// Beyond both ends the content repeats the other end, so the jump from one to the other cannot be seen.
// Positions are those of the scroll view: 1 at the top, 0 at the bottom.
class WheelPickerMotion : public engine::Component {
public:
    void SetItemCount(int count);
    void ScrollTo(int item, bool animated);  // -1 is the last one
    void ScrollToPosition(float position, bool animated);
    int ItemAt(float position) const;
    int CurrentItem() const { return ItemAt(position()); }
    int ChildAt(float position) const;  // the same count, made over all rows with the copies at both ends
    int CurrentChild() const { return ChildAt(position()); }

    int PaddingRows() const { return paddingRows; }
    int DisplayRows() const { return 2 * paddingRows + 1; }
    float RowHeight() const;

    engine::Event<int> OnSettled;

private:
    void OnCreated() override;
    void OnLateFrame(float seconds) override;
    int Order() const override { return 1; }  // after the scroll view has moved
    void wrap();
    void approachTarget(float seconds);
    void setPosition(float position);
    float position() const { return scrollRect->Position().y; }
    float itemHeight() const { return 1.f / (_itemCount + 1); }  // as a share of all positions

    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::Rect> selection;  // the highlight of the middle row
    int paddingRows = 0;                  // above the middle one, and as many below
    bool snap = true;
    float snapThreshold = 3;  // canvas units a second
    float autoScrollThreshold = 0.005f;
    float autoScrollSpeed = 5;

    int _itemCount = 0;
    float _lastPosition = 1;
    std::optional<float> _target;  // of an animated scroll
    bool _needsSnap = false;
    DESCRIBE(WheelPickerMotion,
             (scrollRect, selection, paddingRows, snap, snapThreshold, autoScrollThreshold, autoScrollSpeed))
};

// A drum of values of which the one in the middle is selected. A WheelPickerMotion on its node turns it.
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

    engine::Event<int, T> OnSelected;  // the value that has come to rest in the middle, with its index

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
