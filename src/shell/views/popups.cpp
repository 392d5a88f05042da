#include "popups.hpp"

#include "common_popups.hpp"
#include "foundation/async_processor.hpp"
#include "shell/conditions/interface_conditions.hpp"

using namespace engine;

void PopupViewModel::Construct(BackActionService& backActions, AsyncProcessor& processor) {
    _backActions = &backActions;
    _processor = &processor;
    Owner().Add<PopupViewEnabledSignaler>();
    _popupUIElement->OnHiding.Add({this, &PopupViewModel::Cancel});
    _popupUIElement->OnShown.Add([this] { OnInAnimationFinished(); });
}

void PopupViewModel::StartInAnimation() {
    if (_stage != Stage::Waiting) return;
    _stage = Stage::Open;
    if (!Owner().IsSwitchedOn()) Owner().SetActive(true);
    Owner().SetParent(*Owner().Parent());  // moves the popup in front of its siblings
    holdBackKey();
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
    if (std::exchange(_stage, Stage::Closed) == Stage::Closed || IsDestroyed()) return;
    _back.End();
    _showing.Stop();
    _processor->Start(hide());
    OnClose();
}

Routine PopupViewModel::hide() {
    _popupUIElement->Hide();
    const Time& time = Owner().GetWorld().Clock();
    const double latest = time.Real + _outFallbackDelay;
    do co_await NextFrame();
    while (_popupUIElement->IsMoving() && time.Real < latest);
    OnDestruct();
    Owner().Destroy();
}

static bool isOver(const Ref<PopupViewModel>& popup) { return !popup || popup->IsClosed(); }

void PopupHandler::RequestDisplayPopup(PopupViewModel& popup) {
    if (_outer) return _outer->RequestDisplayPopup(popup);
    _popups.push_back(&popup);
    popup.Owner().SetActive(false);
}

void PopupHandler::RemovePopup(PopupViewModel& popup) {
    if (_outer) return _outer->RemovePopup(popup);
    if (std::ranges::count(_popups, Ref(&popup)) > 0) popup.StartOutAnimation();
}

bool PopupHandler::IsBusy() const { return _outer ? _outer->IsBusy() : !std::ranges::all_of(_popups, isOver); }

void PopupHandler::Tick(float) {
    std::erase_if(_popups, isOver);
    const auto next = std::ranges::find_if(_popups, [](const auto& popup) { return !popup->_isAside; });
    if (next != _popups.end()) (*next)->StartInAnimation();
}

void PopupHandler::SetPopupsAside() {
    for (PopupViewModel* popup : _layer->GetWorld().Root().GetAll<PopupViewModel>()) {
        if (isOver(popup) || std::exchange(popup->_isAside, true)) continue;
        popup->_back.End();
        Node& hiddenParent = popup->Owner().Parent()->AddChild("SetAside");
        CanvasGroup& group = CanvasGroup::In(hiddenParent);
        group.Alpha = 0;
        group.IsInteractable = false;
        group.CatchesPointer = false;
        popup->Owner().SetParent(hiddenParent);
        _hiddenParents.push_back(&hiddenParent);
    }
}

void PopupHandler::BringBackPopups() {
    for (const Ref<Node>& hiddenParent : std::exchange(_hiddenParents, {})) {
        if (!hiddenParent) continue;
        for (PopupViewModel* popup : hiddenParent->GetAll<PopupViewModel>()) {
            if (popup->IsDestroyed()) continue;
            popup->_isAside = false;
            popup->Owner().SetParent(*hiddenParent->Parent());
            if (popup->_stage == PopupViewModel::Stage::Open) popup->holdBackKey();
        }
        hiddenParent->Destroy();
    }
}

void ScenePopups::Install(Container& scene) {
    scene.Single<PopupHandler>();
    scene.Single<CommonPopups>();
    scene.Get<PopupHandler>()._outer = _outer;
}
