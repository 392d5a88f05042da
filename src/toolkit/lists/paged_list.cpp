/*
 * Shows a long sequence through a small pool of rows and loads more values as the pool nears the
 * last loaded one. Drags, gliding and the wheel all end in scrollBy, which moves the offset,
 * recycles rows, limits the offset and places the rows. Row starts and the offset share one scale,
 * and only place turns them into rectangle positions. Each request carries the current load id,
 * and forget raises that id so that late answers and waiting retries have no effect.
 */
#include "paged_list.hpp"

#include <cmath>

static constexpr float ListRestingSpeed = 0.01f, ListCatchingSpeed = 3, ListTopSpeed = 230;  // canvas units per frame
// The first is in canvas units per notch. The second is the rate per second at which the distance left shrinks.
static constexpr float ListWheelStep = 220, ListWheelPace = 18;

void AsyncScrollerLoading::SwitchState(State state) {
    // Hiding comes first, so a node in both lists ends up active.
    for (const auto& node : state == State::Loading ? _activeWhenEnd : _activeWhenLoading) node->SetActive(false);
    for (const auto& node : state == State::Loading ? _activeWhenLoading : _activeWhenEnd) node->SetActive(true);
}

float AsyncRow::Height() {
    engine::Rect& rect = engine::Rect::In(Owner());
    // A reused row could otherwise still report the height of its previous value.
    rect.LayOutNow();
    return rect.Size().y;
}

void PagedList::Reload() {
    forget();
    if (!IsOn()) return;  // OnEnabled will load it
    _loadingOverlay->SetActive(true);
    _emptyOverlay->SetActive(false);
    loadPage();
}

void PagedList::forget() {
    ++_loadId;
    clearRows();
    clearValues();
    _initialized = false;
    _isLoading = false;
    _isComplete = false;
}

void PagedList::clearRows() {
    for (const Row& row : std::exchange(_rows, {}))
        if (row.Item) row.Item->Owner().Destroy();
    if (_loadingItem) _loadingItem->Owner().Destroy();
    _firstIndex = 0;
    _offset = 0;
    _velocity = 0;
    _wheelWay = 0;
}

void PagedList::Redraw() {
    if (!_initialized) return;
    clearRows();
    // growPool needs the loading row, so it is created first.
    _loadingItem = &_loadingPrefab.Create(_content->Owner());
    growPool();
}

void PagedList::loadPage() {
    // Set before the request, because a loader may answer within the call, and onPageLoaded clears
    // it.
    _isLoading = true;
    requestPage(_initialized ? Count() : 0, _loadBufferSize, _loadId);
}

void PagedList::onPageLoaded(int size) {
    _isLoading = false;
    // Only an empty page marks the end; a short one does not.
    _isComplete = size == 0;
    if (std::exchange(_initialized, true)) return growPool();
    _loadingOverlay->SetActive(false);
    Redraw();
}

void PagedList::onPageFailed(int loadId) {
    if (!_initialized) engine::LogError("Initial Load failed " + std::to_string(loadId));
    // _isLoading stays true during the wait, which keeps isNearEnd from starting a second request.
    if (isCurrent(loadId)) Start(retry(loadId));
}

engine::Routine PagedList::retry(int loadId) {
    co_await engine::RealSeconds(RetrySeconds);
    // Checked again, since the list may have been reloaded or switched off during the wait.
    if (isCurrent(loadId)) loadPage();
}

void PagedList::onInsertedAtStart(bool forceRedraw) {
    if (forceRedraw || IsAtStart()) return Redraw();
    // All indices have moved up by one: the row that showed value 5 now shows value 6, and stays
    // where it is.
    ++_firstIndex;
    recycle();
    showRows();
}

bool PagedList::IsAtStart() const { return _rows.empty() || (_firstIndex == 0 && _offset <= _rows.front().End()); }

// The height of rows before the pool is not known, so it is estimated by that of the first row in the pool.
double PagedList::DistanceFromStart() const {
    if (_rows.empty()) return 0;
    // With 30 units scrolled past the start of row 10, a height of 100 and a spacing of 5, this is
    // 30 + 10 * 105 = 1080.
    return _offset - _rows.front().Start + _firstIndex * (_rows.front().Height + _spacing);
}

void PagedList::growPool() {
    while (!isPoolFull() && nextIndex() < Count())
        append(&newRow(), nextIndex(), _rows.empty() ? 0 : _rows.back().End() + _spacing);
    _emptyOverlay->SetActive(Count() == 0);
    _loadingItem->SwitchState(_isComplete ? AsyncScrollerLoading::State::Done : AsyncScrollerLoading::State::Loading);
    // Hidden for short sequences: with pages of 100 and a pool of 20, it appears from 21 values
    // on.
    _loadingItem->Owner().SetActive(Count() >= _loadBufferSize || Count() > _instantiationBufferSize);
    recycle();
    showRows();
}

AsyncRow& PagedList::newRow() {
    AsyncRow& item = createRow(_content->Owner());
    onRowCreated(item);
    // A provisional place. The real start can depend on the height, which is known only after
    // filling; showRows sets it later.
    place(item.Owner(), 0);
    return item;
}

void PagedList::append(engine::Ref<AsyncRow> item, int index, double start) {
    fillRow(*item, index);
    _rows.push_back({item, start, item->Height()});
}

// Moves rows from one end of the pool to the other. One row before the first visible one is kept.
void PagedList::recycle() {
    while (_rows.size() > 1 && _rows[1].End() < _offset && nextIndex() < Count()) {
        // Appended before the front is removed, so nextIndex() is still right: rows 0 to 19 give
        // 20.
        append(_rows.front().Item, nextIndex(), _rows.back().End() + _spacing);
        _rows.pop_front();
        ++_firstIndex;
    }
    while (_firstIndex > 0 && _rows.front().End() > _offset) {
        const bool isReused = isPoolFull();
        const engine::Ref<AsyncRow> item = isReused ? _rows.back().Item : &newRow();
        fillRow(*item, --_firstIndex);
        const double height = item->Height();
        // Grows backwards so that the other rows keep their starts, which may make this one
        // negative: 0 - 5 - 100 = -105.
        _rows.push_front({item, _rows.front().Start - _spacing - height, height});
        if (isReused) _rows.pop_back();
    }
}

double PagedList::lastOffset() const {
    double end = _rows.back().End();
    // Rows ending at 2000 and a loading row of 50 with a spacing of 5 end at 2055; a window of 600
    // then allows an offset of 1455.
    if (_loadingItem->Owner().IsSwitchedOn()) end += _spacing + engine::Rect::In(_loadingItem->Owner()).Size().y;
    return std::max(_rows.front().Start, end - _content->Size().y);
}

// Returns false if the list has reached an end.
bool PagedList::scrollBy(double way) {
    if (_rows.empty()) return false;
    const double before = _offset;
    const double wanted = _offset + way;
    // Unlimited at first, because recycle must bring in the rows ahead before lastOffset can tell
    // the real limit.
    _offset = wanted;
    recycle();
    _offset = std::clamp(wanted, _rows.front().Start, lastOffset());
    showRows();
    const bool isStopped = _offset != wanted;
    if (_offset != before && isNearEnd()) loadPage();
    return !isStopped;
}

bool PagedList::isNearEnd() const {
    // With a factor of 2, a pool of 20 and 100 loaded values, loading starts when the pool reaches
    // index 60. The minimum of 1 makes the last loaded value trigger it at the latest.
    const float ahead = std::max(1.f, _reloadModifier * _instantiationBufferSize);
    return !_isLoading && !_isComplete && nextIndex() - 1 + ahead >= Count();
}

void PagedList::showRows() {
    for (const Row& row : _rows) place(row.Item->Owner(), row.Start);
    if (!_rows.empty()) place(_loadingItem->Owner(), _rows.back().End() + _spacing);
}

void PagedList::place(engine::Node& node, double start) const {
    engine::Rect& rect = engine::Rect::In(node);
    const float edge = _direction == Direction::Down ? 1 : 0;
    rect.SetAnchorMin({rect.AnchorMin().x, edge});
    rect.SetAnchorMax({rect.AnchorMax().x, edge});
    rect.SetPivot({rect.Pivot().x, edge});
    // For Down, a start of 300 at offset 100 gives -200, below the top edge; for Up, 200 above the
    // bottom edge. Subtracting as double keeps precision far down the list.
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, float(_offset - start) * forwardSign()});
}

void PagedList::OnFrame(float seconds) {
    if (_rows.empty()) return;
    glide(seconds);
    if (_offset > lastOffset()) scrollBy(0);                    // the window has become higher
    if (Count() >= _loadBufferSize && isNearEnd()) loadPage();  // a small page may not even fill the window
}

void PagedList::glide(float seconds) {
    if (std::abs(_velocity) < ListRestingSpeed) _velocity = 0;
    if (_velocity == 0 && _wheelWay == 0) return;
    // At 60 frames per second a notch of 220 moves about 57 units in its first frame. A rest below
    // 0.5 is used up at once, so the movement ends.
    const float turned = std::abs(_wheelWay) < 0.5f ? _wheelWay : _wheelWay * (1 - std::exp(-ListWheelPace * seconds));
    const float way = _velocity + turned;
    _wheelWay -= turned;
    _velocity *= _deceleration;
    if (scrollBy(way)) return;
    _velocity = 0;
    _wheelWay = 0;
}

float PagedList::forwardOf(glm::vec2 pixels) const {
    return (_content->FromPixels(pixels) - _content->FromPixels({0, 0})).y * forwardSign() * _speedModifier;
}

bool PagedList::Catch() {
    _wheelWay = 0;
    // True only if the list was moving fast enough, by its own speed; a pending wheel distance is
    // dropped but not counted.
    return std::abs(std::exchange(_velocity, 0)) > ListCatchingSpeed;
}

bool PagedList::TakesDrag(glm::vec2 way) const { return TakesWheel() && std::abs(way.y) >= std::abs(way.x); }

void PagedList::OnEndDrag(const engine::Pointer& pointer) {
    // Per frame, as glide adds the speed once a frame.
    const float speed = forwardOf(pointer.Velocity) * float(engine::World::FrameSeconds);
    _velocity = std::clamp(speed, -ListTopSpeed, ListTopSpeed);
}

void PagedList::OnScroll(float notches) {
    _velocity = 0;
    // Added to what is left, so quick notches build up a longer way.
    _wheelWay -= notches * ListWheelStep * forwardSign();
}
