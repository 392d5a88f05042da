#pragma once
#include <deque>

#include "engine/core/world.hpp"
#include "engine/ui/control.hpp"
#include "engine/ui/pointers.hpp"

// The row behind the last one of a paged list: it says that more is coming, or that this was all.
class AsyncScrollerLoading : public engine::Component {
public:
    enum class State { Loading, Done };
    void SwitchState(State state);

private:
    std::vector<engine::Ref<engine::Node>> _activeWhenLoading, _activeWhenEnd;
    DESCRIBE(AsyncScrollerLoading, (_activeWhenLoading, _activeWhenEnd))
};

// A row of a paged list, whatever it shows.
class AsyncRow : public engine::Component {
public:
    virtual float Height();  // that of its rectangle, once that is laid out
};

// A row of a paged list. It is given other values as the list scrolls, so Init sets everything that depends on one.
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

// The source of a paged list. It answers every call once: with at most `number` values, none at the end, or a failure.
// Both callbacks may be called after the list is gone.
template <class T> class AsyncLoader : public engine::Component {
public:
    virtual void LoadItems(int startIndex, int number, engine::Callback<std::vector<T>> loadingSucceeded,
                           engine::Callback<> loadingFailed) = 0;
};

// Scrolls through a long sequence that arrives page by page, with a fixed pool of rows that may differ in height.
// It loads the first page whenever it is switched on. VerticalAsyncScroller<T> adds the values.
class PagedList : public engine::Control, public engine::DragHandler, public engine::WheelHandler {
public:
    enum class Direction { Up, Down };  // in which later values follow
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Up, Down)
    static constexpr double RetrySeconds = 1;

    void Reload();                     // forgets everything, and begins with the first page
    void Redraw();                     // builds the rows anew from what is loaded, and shows the start
    bool IsAtStart() const;            // the first row can be seen
    double DistanceFromStart() const;  // how far it is scrolled
    virtual int Count() const = 0;     // of loaded values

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
    // Distances count from the start of the sequence, in canvas units.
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
    float _deceleration = 0.85f;        // what is left of its speed after a frame
    int _loadBufferSize = 100;          // values of a page
    int _instantiationBufferSize = 20;  // rows of the pool
    float _reloadModifier = 2;          // the next page is asked for so many pools before the end

    std::deque<Row> _rows;
    engine::Ref<AsyncScrollerLoading> _loadingItem;
    int _firstIndex = 0;  // of the value in the first row of the pool
    double _offset = 0;   // what lies at the start edge of the content
    float _velocity = 0;  // forward, in canvas units a frame
    float _wheelWay = 0;  // that is still to go
    int _loadId = 0;      // answers to earlier ones are ignored
    bool _initialized = false, _isLoading = false, _isComplete = false;
    DESCRIBE(PagedList,
             (_content, _loadingPrefab, _loadingOverlay, _emptyOverlay, _direction, _speedModifier, _spacing,
              _deceleration, _loadBufferSize, _instantiationBufferSize, _reloadModifier, Reload, Redraw),
             engine::Control)
};

// A paged list of T. A list of the game derives from it, for design data need a name:
//     class RankingList : public VerticalAsyncScroller<Rank> { DESCRIBE(RankingList, (), VerticalAsyncScroller<Rank>)
//     };
template <class T> class VerticalAsyncScroller : public PagedList {
public:
    const std::deque<T>& Values() const { return _loadedValues; }
    int Count() const final { return int(_loadedValues.size()); }

    // The rows in view stay where they are, unless the start is in view or a redraw is forced.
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
