#pragma once
#include "back_actions.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/show_hide.hpp"

class AsyncProcessor;
class PopupQueue;

// A popup opens once, takes the back key while it is open, closes once, and is then destroyed. It sits on a node that
// uses the kit's "Popup"; one that only shows texts needs no class of its own. Hiding that node, as the close button
// does, cancels the popup. Subclasses may override all methods of a component's life cycle.
class PopupViewModel : public engine::Component {
public:
    void Construct(PopupQueue& queue, BackActionService& backActions, AsyncProcessor& processor);

    void StartInAnimation();   // called by the PopupQueue; a direct call bypasses the queue
    void StartOutAnimation();  // the popup ignores taps from now on
    void Cancel();             // raises OnCancel and closes the popup
    bool IsClosed() const { return _stage == Stage::Closed; }

    engine::Event<> OnShow, OnInAnimationFinished, OnCancel, OnClose, OnDestruct;

protected:
    virtual BackActionService::Action getBackAction() { return {this, &PopupViewModel::Cancel}; }

private:
    friend class PopupQueue;
    enum class Stage { Waiting, Open, Closed };
    void holdBackKey();
    void onBackKey();
    void setAside();
    void bringBack();
    engine::Routine show();
    engine::Routine hide();

    engine::Ref<engine::ShowHide> _popupUIElement;
    float _popupShowDelay = 0;
    // After these seconds the popup counts as shown, or is destroyed, even if its animation still runs.
    float _inFallbackDelay = 0.5f, _outFallbackDelay = 1;
    Stage _stage = Stage::Waiting;
    engine::Ref<engine::Node> _hiddenParent;  // invisible, and only there while the popup is set aside
    PopupQueue* _queue = nullptr;
    BackActionService* _backActions = nullptr;
    AsyncProcessor* _processor = nullptr;
    engine::RoutineHandle _showing;
    engine::Subscription _back;
    DESCRIBE(PopupViewModel, (_popupUIElement, _popupShowDelay, _inFallbackDelay, _outFallbackDelay, OnShow, OnCancel,
                              OnClose, StartOutAnimation, Cancel))
};

// The popups of all scenes. It shows one at a time, in the order of the requests. The next one opens while the last one
// closes.
class PopupQueue : public engine::Hooks {
public:
    void Add(PopupViewModel& popup);
    void Remove(PopupViewModel& popup);  // also closes the popup if it is open
    bool IsBusy() const;                 // a popup of the queue is open or waiting

    // For a screen that a popup leads to. All current popups are hidden but stay open, and popups that are requested
    // later do not wait for them.
    void SetAside();
    void BringBack();

private:
    friend class PopupViewModel;
    using Popups = std::vector<engine::Ref<PopupViewModel>>;
    void Tick(float seconds) override;
    Popups current() const;

    Popups _requested;  // the first one that is not set aside is shown
    Popups _open;       // also those that bypass the queue
};

// Creates the popups of a scene. They are in front of all screens, use the services of that scene, and are destroyed
// with it.
//     _popups->Show(_levelUpPopup, town);                                  // a Template<LevelUpPopup> field
//     _popups->Show(engine::Template<PopupViewModel>{"SaveFailedPopup"});  // a service names the template
// The arguments are passed to the popup's Construct, as by Template::Create. A popup that waits is switched off, so it
// begins its work in OnStart.
class PopupHandler {
public:
    explicit PopupHandler(PopupQueue& queue) : _queue(queue) {}

    template <class T, class... Arguments> T& Show(const engine::Template<T>& kind, Arguments&&... arguments) {
        T& popup = Create(kind, std::forward<Arguments>(arguments)...);
        RequestDisplayPopup(popup);
        return popup;
    }
    // Creates a popup without showing it.
    template <class T, class... Arguments> T& Create(const engine::Template<T>& kind, Arguments&&... arguments) {
        return kind.Create(*_layer, std::forward<Arguments>(arguments)...);
    }
    void RequestDisplayPopup(PopupViewModel& popup) { _queue.Add(popup); }
    void RemovePopup(PopupViewModel& popup) { _queue.Remove(popup); }
    bool IsBusy() const { return _queue.IsBusy(); }

private:
    friend class PopupLayer;

    PopupQueue& _queue;
    engine::Ref<engine::Node> _layer;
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
    void Install(engine::Container& scene) override;
    DESCRIBE(ScenePopups, ())
};
