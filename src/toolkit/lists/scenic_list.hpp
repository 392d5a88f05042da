#pragma once
#include "engine/core/world.hpp"
#include "engine/ui/rect.hpp"

// A row of a ScenicList. Its button must call Select.
template <class T> class ScenicListItem : public engine::Component {
public:
    void Set(const T& value) {
        _value = value;
        onSet(_value);
    }
    const T& Value() const { return _value; }
    void Select() { OnSelect(_value); }

    engine::Event<T> OnSelect;

private:
    virtual void onSet(const T& value) = 0;

    T _value{};
    DESCRIBE(ScenicListItem, (Select))
};

// Creates one row for each value, and reports which one is selected. For long sequences use VerticalAsyncScroller.
//     class Emojis : public ScenicList<EmojiData> { DESCRIBE(Emojis, (), ScenicList<EmojiData>) };
template <class T> class ScenicList : public engine::Component {
public:
    using Row = ScenicListItem<T>;

    virtual void Add(const std::vector<T>& values) {
        for (const T& value : values) {
            Row& row = ViewPrefab(value).Create(content->Owner());
            row.Set(value);
            row.OnSelect.Add({this, &ScenicList::onRowSelected});
            _rows.push_back(&row);
            onItemAdded(row);
        }
    }
    virtual void Clear() {
        for (const engine::Ref<Row>& row : std::exchange(_rows, {}))
            if (row) row->Owner().Destroy();
    }
    int Count() const { return int(_rows.size()); }
    Row& Child(int position) const { return *_rows.at(position); }

    engine::Event<T> OnSelect;

protected:
    virtual const engine::Template<Row>& ViewPrefab(const T&) const { return viewPrefab; }
    virtual void onItemAdded(Row&) {}

private:
    void onRowSelected(const T& value) { OnSelect(value); }

    engine::Ref<engine::Rect> content;
    engine::Template<Row> viewPrefab;
    std::vector<engine::Ref<Row>> _rows;
    DESCRIBE(ScenicList, (content, viewPrefab))
};
