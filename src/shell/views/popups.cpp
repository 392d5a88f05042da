/*
 * Runs popups through their life and decides which one is seen. A requested popup waits switched
 * off in the queue, and a tick drops the closed ones and starts the first that is not set aside.
 * Opening and closing run as routines on the processor, while the stage changes at once, so the
 * next popup can start while the last one still moves out.
 */
#include "popups.hpp"

#include <ranges>

#include "common_popups.hpp"
#include "foundation/async_processor.hpp"
#include "shell/conditions/interface_conditions.hpp"

using namespace engine;

void PopupViewModel::Construct(PopupQueue& queue, BackActionService& backActions, AsyncProcessor& processor) {
    _queue = &queue;
    _backActions = &backActions;
    _processor = &processor;
    Owner().Add<PopupViewEnabledSignaler>();
    _popupUIElement->OnHiding.Add({this, &PopupViewModel::Cancel});
    _popupUIElement->OnShown.Add([this] { OnInAnimationFinished(); });
}

void PopupViewModel::StartInAnimation() {
    if (_stage != Stage::Waiting) return;
    _stage = Stage::Open;
    _queue->_open.push_back(this);
    if (!Owner().IsSwitchedOn()) Owner().SetActive(true);
    Owner().SetParent(*Owner().Parent());  // moves the popup in front of its siblings
    holdBackKey();
    // The handle is kept so that closing the popup during its delay can stop the routine before it
    // shows anything.
    _showing = _processor->Start(show());
    OnShow();
}

void PopupViewModel::holdBackKey() { _back = _backActions->Hold({this, &PopupViewModel::onBackKey}); }

// Holds the back key again before the action, so that the key never reaches anything behind the popup while it is open.
void PopupViewModel::onBackKey() {
    holdBackKey();
    getBackAction()();
}

Routine PopupViewModel::show() {
    if (_popupShowDelay > 0) co_await RealSeconds(_popupShowDelay);
    _popupUIElement->Show();
    co_await RealSeconds(_inFallbackDelay);
    _popupUIElement->ShowAtOnce();
}

void PopupViewModel::Cancel() {
    if (!IsClosed()) OnCancel();
    StartOutAnimation();
}

void PopupViewModel::StartOutAnimation() {
    // The stage is set before anything else. hide() hides the element, which can raise OnHiding
    // and so Cancel again; that call then finds the popup closed and ends here without a second
    // OnCancel. A popup that still waits is closed too, and StartInAnimation then refuses it.
    if (std::exchange(_stage, Stage::Closed) == Stage::Closed || IsDestroyed()) return;
    _back.End();
    _showing.Stop();
    _processor->Start(hide());
    OnClose();
}

// Waits at least one frame, then until the element stands still or the fallback time is over: with
// a delay of 1 from second 10, the first frame at 11 or later ends the wait. A popup that is set
// aside goes together with its hidden parent.
Routine PopupViewModel::hide() {
    _popupUIElement->Hide();
    const Time& time = Owner().GetWorld().Clock();
    const double latest = time.Real + _outFallbackDelay;
    do co_await NextFrame();
    while (_popupUIElement->IsMoving() && time.Real < latest);
    OnDestruct();
    (_hiddenParent ? *_hiddenParent : Owner()).Destroy();
}

void PopupViewModel::setAside() {
    // current() lists an open popup twice, so the second call must do nothing.
    if (_hiddenParent) return;
    _back.End();
    _hiddenParent = &Owner().Parent()->AddChild("SetAside");
    CanvasGroup& group = CanvasGroup::In(*_hiddenParent);
    group.Alpha = 0;
    group.IsInteractable = false;
    group.CatchesPointer = false;
    Owner().SetParent(*_hiddenParent);
}

void PopupViewModel::bringBack() {
    if (!_hiddenParent) return;
    // The popup has to move out first, or it would be destroyed with the hidden parent.
    Owner().SetParent(*_hiddenParent->Parent());
    _hiddenParent->Destroy();
    _hiddenParent = {};
    if (_stage == Stage::Open) holdBackKey();
}

static int layerOf(const Ref<PopupViewModel>& popup) {
    const Canvas* canvas = popup->Owner().GetAbove<Canvas>();
    return canvas ? canvas->SortOrder : 0;
}

static bool isOver(const Ref<PopupViewModel>& popup) { return !popup || popup->IsClosed(); }

void PopupQueue::Add(PopupViewModel& popup) {
    _requested.push_back(&popup);
    popup.Owner().SetActive(false);
}

void PopupQueue::Remove(PopupViewModel& popup) {
    if (std::ranges::count(_requested, Ref(&popup)) > 0) popup.StartOutAnimation();
}

bool PopupQueue::IsBusy() const { return !std::ranges::all_of(_requested, isOver); }

void PopupQueue::Tick(float) {
    std::erase_if(_requested, isOver);
    std::erase_if(_open, isOver);
    const auto next = std::ranges::find_if(_requested, [](const auto& popup) { return !popup->_hiddenParent; });
    if (next != _requested.end()) (*next)->StartInAnimation();

    Popups open = _open;
    std::erase_if(open, [](const auto& popup) { return popup->_hiddenParent; });
    // Popups on the same layer keep the order in which they opened, so the loop from the back
    // meets the frontmost first.
    std::ranges::stable_sort(open, {}, layerOf);
    // Only the window in front is seen. Those behind it would look like a part of it. A popup without a window, like a
    // sheet at the lower edge, hides none.
    bool isCovered = false;
    for (const Ref<PopupViewModel>& popup : open | std::views::reverse) {
        Node* window = popup->Owner().Find("Room");
        if (!window) continue;
        CanvasGroup::In(*window).Alpha = isCovered ? 0 : 1;
        // A popup whose element is not visible yet covers nothing, so the window behind it stays
        // until then.
        isCovered |= popup->_popupUIElement->IsVisible();
    }
}

// An open popup of the queue is in both lists, so the result contains it twice.
PopupQueue::Popups PopupQueue::current() const {
    Popups popups = _open;
    std::ranges::copy(_requested, std::back_inserter(popups));
    std::erase_if(popups, isOver);
    return popups;
}

void PopupQueue::SetAside() {
    for (const Ref<PopupViewModel>& popup : current()) popup->setAside();
}

void PopupQueue::BringBack() {
    for (const Ref<PopupViewModel>& popup : current()) popup->bringBack();
}

void ScenePopups::Install(Container& scene) {
    scene.Single<PopupHandler>();
    scene.Single<CommonPopups>();
}
