#pragma once
#include <deque>

#include "back_actions.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/show_hide.hpp"

class AsyncProcessor;

// A popup opens once, takes the back key while it is open, closes once, and is then destroyed. It sits on a node that
// uses the kit's "Popup"; one that only shows texts needs no class of its own. Hiding that node, as the close button
// does, cancels the popup. Subclasses may override all methods of a component's life cycle.
class PopupViewModel : public engine::Component {
public:
    void Construct(BackActionService& backActions, AsyncProcessor& processor);

    void StartInAnimation();   // called by the PopupHandler; a direct call bypasses the queue
    void StartOutAnimation();  // the popup ignores taps from now on
    void Cancel();             // raises OnCancel and closes the popup
    bool IsClosed() const { return _stage == Stage::Closed; }

    engine::Event<> OnShow, OnInAnimationFinished, OnCancel, OnClose, OnDestruct;

protected:
    virtual BackActionService::Action getBackAction() { return {this, &PopupViewModel::Cancel}; }

private:
    friend class PopupHandler;
    enum class Stage { Waiting, Open, Closed };
    void holdBackKey();
    void onBackKey();
    engine::Routine show();
    engine::Routine hide();

    engine::Ref<engine::ShowHide> _popupUIElement;
    float _popupShowDelay = 0;
    // After these seconds it is shown, or destroyed, even if its animation still runs.
    float _inFallbackDelay = 0.5f, _outFallbackDelay = 1;
    Stage _stage = Stage::Waiting;
    bool _isAside = false;
    BackActionService* _backActions = nullptr;
    AsyncProcessor* _processor = nullptr;
    engine::RoutineHandle _showing;
    engine::Subscription _back;
    DESCRIBE(PopupViewModel, (_popupUIElement, _popupShowDelay, _inFallbackDelay, _outFallbackDelay, OnShow, OnCancel,
                              OnClose, StartOutAnimation, Cancel))
};

// Shows one popup at a time, in the order of the requests. The next one opens while the last one closes.
//     _popups->Show(_levelUpPopup, town);                                  // a Template<LevelUpPopup> field
//     _popups->Show(engine::Template<PopupViewModel>{"SaveFailedPopup"});  // a service names the template
// The arguments are passed to the popup's Construct, as by Template::Create. A popup that waits is switched off, so it
// begins its work in OnStart. A scene with ScenePopups has a handler of its own, which uses the queue of the base
// scene's handler.
class PopupHandler : public engine::Hooks {
public:
    template <class T, class... Arguments> T& Show(const engine::Template<T>& kind, Arguments&&... arguments) {
        T& popup = Create(kind, std::forward<Arguments>(arguments)...);
        RequestDisplayPopup(popup);
        return popup;
    }
    // Creates a popup without showing it. It is in front of all screens, uses the services of the handler's scene, and
    // is destroyed with that scene.
    template <class T, class... Arguments> T& Create(const engine::Template<T>& kind, Arguments&&... arguments) {
        return kind.Create(*_layer, std::forward<Arguments>(arguments)...);
    }
    void RequestDisplayPopup(PopupViewModel& popup);
    // Closes the popup if it is open, and removes it from the queue if it waits.
    void RemovePopup(PopupViewModel& popup);

    bool IsBusy() const;  // a popup is open or waiting

    // For a screen that a popup leads to. All current popups are hidden but stay open, and popups that are requested
    // later do not wait for them.
    void SetPopupsAside();
    void BringBackPopups();

private:
    friend class PopupLayer;
    friend class ScenePopups;
    void Tick(float seconds) override;

    PopupHandler* _outer = nullptr;  // if set, the queue of this handler is used
    engine::Ref<engine::Node> _layer;
    std::deque<engine::Ref<PopupViewModel>> _popups;  // the first one is shown
    // Invisible nodes, each the parent of a popup that was set aside.
    std::vector<engine::Ref<engine::Node>> _hiddenParents;
};

// The canvas that contains the popups.
class PopupLayer : public engine::Component {
public:
    void Construct(PopupHandler& popups) { popups._layer = &Owner(); }

private:
    DESCRIBE(PopupLayer, ())
};

// Sits on the root of a scene that has a "ScenePopupLayer". Popups that are requested in this scene use its services,
// and are destroyed with it.
class ScenePopups : public engine::Installer {
public:
    void Construct(PopupHandler& outer) { _outer = &outer; }

private:
    void Install(engine::Container& scene) override;

    PopupHandler* _outer = nullptr;
    DESCRIBE(ScenePopups, ())
};
