#pragma once
#include <deque>

#include "engine/core/world.hpp"
#include "engine/ui/control.hpp"
#include "engine/ui/pointers.hpp"

// The last row of a paged list. It shows that more is being loaded, or that this is the end.
class AsyncScrollerLoading : public engine::Component {
public:
    enum class State { Loading, Done };
    void SwitchState(State state);

private:
    std::vector<engine::Ref<engine::Node>> _activeWhenLoading, _activeWhenEnd;
    DESCRIBE(AsyncScrollerLoading, (_activeWhenLoading, _activeWhenEnd))
};

// A row of a paged list. AsyncItem<T> adds the value.
class AsyncRow : public engine::Component {
public:
    virtual float Height();  // the height of its rectangle after laying it out
};

// A row of a paged list. Rows are reused for other values while the list scrolls, so `show` must set everything that
// depends on the value.
template <class T> class AsyncItem : public AsyncRow {
public:
    void Init(const T& value) {
        _value = value;
        show(_value);
    }
    const T& Value() const { return _value; }

private:
    virtual void show(const T& value) = 0;
    T _value{};
};

// The source of a paged list. Each call must end in one callback: with up to `number` values, with none at the end of
// the sequence, or with a failure. The callbacks may be called even after the list is destroyed.
template <class T> class AsyncLoader : public engine::Component {
public:
    virtual void LoadItems(int startIndex, int number, engine::Callback<std::vector<T>> loadingSucceeded,
                           engine::Callback<> loadingFailed) = 0;
};

// Scrolls through a long sequence that is loaded in pages. A fixed number of rows is reused; they may differ in height.
// The first page is loaded whenever the list is switched on. VerticalAsyncScroller<T> adds the values.
class PagedList : public engine::Control, public engine::DragHandler, public engine::WheelHandler {
public:
    enum class Direction { Up, Down };  // the direction in which later values follow
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Up, Down)
    static constexpr double RetrySeconds = 1;

    void Reload();                     // removes everything, and loads the first page
    void Redraw();                     // creates the rows again from the loaded values, and scrolls to the start
    bool IsAtStart() const;            // the first row is visible
    double DistanceFromStart() const;  // in canvas units
    virtual int Count() const = 0;     // number of loaded values

protected:
    void OnEnabled() override { Reload(); }
    void OnDisabled() override { forget(); }
    void OnFrame(float seconds) override;
    virtual void onRowCreated(AsyncRow&) {}

    bool isCurrent(int loadId) const { return loadId == _loadId; }
    void onPageLoaded(int size);
    void onPageFailed(int loadId);
    void onInsertedAtStart(bool forceRedraw);

private:
    // Start and Height are in canvas units. Start counts from the row that was first at the last Redraw.
    struct Row {
        engine::Ref<AsyncRow> Item;
        double Start = 0, Height = 0;
        double End() const { return Start + Height; }
    };

    virtual void requestPage(int start, int number, int loadId) = 0;
    virtual AsyncRow& createRow(engine::Node& parent) = 0;
    virtual void fillRow(AsyncRow& row, int index) = 0;
    virtual void clearValues() = 0;

    bool Catch() override;
    bool TakesDrag(glm::vec2 way) const override;
    // Another finger may have thrown it since this one was pressed.
    void OnBeginDrag(const engine::Pointer&) override { Catch(); }
    void OnDrag(const engine::Pointer& pointer) override { scrollBy(forwardOf(pointer.Movement)); }
    void OnEndDrag(const engine::Pointer& pointer) override;
    bool TakesWheel() const override { return _initialized && CanBeUsed(); }
    void OnScroll(float notches) override;

    void forget();
    void clearRows();
    void loadPage();
    engine::Routine retry(int loadId);
    void growPool();
    bool isPoolFull() const { return int(_rows.size()) >= _instantiationBufferSize; }
    AsyncRow& newRow();
    void append(engine::Ref<AsyncRow> item, int index, double start);
    void recycle();
    bool scrollBy(double way);
    void glide(float seconds);
    void showRows();
    void place(engine::Node& node, double start) const;
    double lastOffset() const;
    int nextIndex() const { return _firstIndex + int(_rows.size()); }
    bool isNearEnd() const;
    float forwardSign() const { return _direction == Direction::Down ? 1 : -1; }
    float forwardOf(glm::vec2 pixels) const;

    engine::Ref<engine::Rect> _content;
    engine::Template<AsyncScrollerLoading> _loadingPrefab;
    engine::Ref<engine::Node> _loadingOverlay, _emptyOverlay;
    Direction _direction = Direction::Up;
    float _speedModifier = 1;
    float _spacing = 5;
    float _deceleration = 0.85f;        // the share of its speed that remains after a frame
    int _loadBufferSize = 100;          // values per page
    int _instantiationBufferSize = 20;  // rows in the pool
    // The next page is loaded when fewer values are left than this factor times the pool's rows.
    float _reloadModifier = 2;

    std::deque<Row> _rows;
    engine::Ref<AsyncScrollerLoading> _loadingItem;
    int _firstIndex = 0;  // index of the value in the first row of the pool
    double _offset = 0;   // the position in the sequence that is at the start edge of the content
    float _velocity = 0;  // canvas units per frame, positive towards later values
    float _wheelWay = 0;  // distance left to scroll after a turn of the wheel
    int _loadId = 0;      // answers with an earlier id are ignored
    bool _initialized = false, _isLoading = false, _isComplete = false;
    DESCRIBE(PagedList,
             (_content, _loadingPrefab, _loadingOverlay, _emptyOverlay, _direction, _speedModifier, _spacing,
              _deceleration, _loadBufferSize, _instantiationBufferSize, _reloadModifier, Reload, Redraw),
             engine::Control)
};

// A paged list with values of type T. Design data need a named class, so derive one:
//     class RankingList : public VerticalAsyncScroller<Rank> { DESCRIBE(RankingList, (), VerticalAsyncScroller<Rank>)
//     };
template <class T> class VerticalAsyncScroller : public PagedList {
public:
    const std::deque<T>& Values() const { return _loadedValues; }
    int Count() const final { return int(_loadedValues.size()); }

    // Adds a value at the start. The visible rows do not move, unless the list is at its start or a redraw is forced.
    void AddInBeginning(T value, bool forceRedraw) {
        _loadedValues.push_front(std::move(value));
        onInsertedAtStart(forceRedraw);
    }

private:
    void requestPage(int start, int number, int loadId) final {
        const engine::Ref<VerticalAsyncScroller> self = this;
        const auto succeeded = [self, loadId](const std::vector<T>& page) {
            if (!self || !self->isCurrent(loadId)) return;
            self->_loadedValues.insert(self->_loadedValues.end(), page.begin(), page.end());
            self->onPageLoaded(int(page.size()));
        };
        const auto failed = [self, loadId] {
            if (self) self->onPageFailed(loadId);
        };
        _loader->LoadItems(start, number, succeeded, failed);
    }
    AsyncRow& createRow(engine::Node& parent) final { return _prefab.Create(parent); }
    void fillRow(AsyncRow& row, int index) final { static_cast<AsyncItem<T>&>(row).Init(_loadedValues[index]); }
    void clearValues() final { _loadedValues.clear(); }

    engine::Template<AsyncItem<T>> _prefab;
    engine::Ref<AsyncLoader<T>> _loader;
    std::deque<T> _loadedValues;
    DESCRIBE(VerticalAsyncScroller, (_prefab, _loader), PagedList)
};
