#pragma once
#include <deque>

#include "back_actions.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/show_hide.hpp"

class AsyncProcessor;

// A popup: it comes once, takes the back key while it is open, closes once, and is then destroyed. It sits on a node
// that uses the kit's "Popup"; one with nothing but texts needs no class of its own. Whatever hides that node, as the
// close cross does, cancels the popup. All moments of a component's life are left to subclasses.
class PopupViewModel : public engine::Component {
public:
    void Construct(BackActionService& backActions, AsyncProcessor& processor);

    void StartInAnimation();   // for the PopupHandler; calling it directly bypasses the queue
    void StartOutAnimation();  // from now on it takes no more taps
    void Cancel();             // the player declines: OnCancel, and it closes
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
    float _inFallbackDelay = 0.5f, _outFallbackDelay = 1;  // by then it is there, or gone, whatever its clips do
    Stage _stage = Stage::Waiting;
    bool _isAside = false;
    BackActionService* _backActions = nullptr;
    AsyncProcessor* _processor = nullptr;
    engine::RoutineHandle _showing;
    engine::Subscription _back;
    DESCRIBE(PopupViewModel, (_popupUIElement, _popupShowDelay, _inFallbackDelay, _outFallbackDelay, OnShow, OnCancel,
                              OnClose, StartOutAnimation, Cancel))
};

// Shows one popup at a time, in the order in which they were asked for. The next one comes while the last one leaves.
//     _popups->Show(_levelUpPopup, town);                                  // a Template<LevelUpPopup> field
//     _popups->Show(engine::Template<PopupViewModel>{"SaveFailedPopup"});  // a service names the template
// The arguments reach the popup's Construct, as with Template::Create. A popup that waits is switched off, so its work
// begins in OnStart. A scene with ScenePopups has a handler of its own, which uses the queue of the base scene's.
class PopupHandler : public engine::Hooks {
public:
    template <class T, class... Arguments> T& Show(const engine::Template<T>& kind, Arguments&&... arguments) {
        T& popup = Create(kind, std::forward<Arguments>(arguments)...);
        RequestDisplayPopup(popup);
        return popup;
    }
    // Hidden, in front of all screens, and with the services of the handler's scene, with which it ends.
    template <class T, class... Arguments> T& Create(const engine::Template<T>& kind, Arguments&&... arguments) {
        return kind.Create(*_layer, std::forward<Arguments>(arguments)...);
    }
    void RequestDisplayPopup(PopupViewModel& popup);
    void RemovePopup(PopupViewModel& popup);  // whether it is shown or waits

    bool IsBusy() const;  // one is open, or about to be

    // For a screen that a popup leads to. All popups of the moment go on out of sight, and later ones pass them.
    void SetPopupsAside();
    void BringBackPopups();

private:
    friend class PopupLayer;
    friend class ScenePopups;
    void Tick(float seconds) override;

    PopupHandler* _outer = nullptr;  // if there is one, it keeps the queue
    engine::Ref<engine::Node> _layer;
    std::deque<engine::Ref<PopupViewModel>> _popups;   // the first is the current one
    std::vector<engine::Ref<engine::Node>> _hideouts;  // each holds a popup that was set aside
};

// The canvas on which popups are made.
class PopupLayer : public engine::Component {
public:
    void Construct(PopupHandler& popups) { popups._layer = &Owner(); }

private:
    DESCRIBE(PopupLayer, ())
};

// On the root of a scene that has a "ScenePopupLayer": the popups that its parts ask for get the scene's services, and
// end with the scene.
class ScenePopups : public engine::Installer {
public:
    void Construct(PopupHandler& outer) { _outer = &outer; }

private:
    void Install(engine::Container& scene) override;

    PopupHandler* _outer = nullptr;
    DESCRIBE(ScenePopups, ())
};
