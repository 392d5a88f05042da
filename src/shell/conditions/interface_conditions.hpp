#pragma once
#include "condition.hpp"
#include "engine/core/world.hpp"
#include "foundation/events.hpp"
#include "foundation/observable.hpp"
#include "shell/views/views.hpp"

class AsyncProcessor;
class MessagingService;

struct SceneObjectEnabledSignal : engine::Event<engine::Node&, bool> {};

// Reports when its node is switched on and off, for the conditions that wait for that. The first report comes in
// OnStart, as a copy of a template gets its name only after it was switched on.
class SceneObjectEnabledSignaler : public engine::Component {
public:
    void Construct(SceneObjectEnabledSignal& signal) { _signal = &signal; }

private:
    void OnStart() override {
        _hasStarted = true;
        report(true);
    }
    void OnEnabled() override { report(true); }
    void OnDisabled() override { report(false); }
    void report(bool isEnabled) {
        if (_hasStarted) (*_signal)(Owner(), isEnabled);
    }

    SceneObjectEnabledSignal* _signal = nullptr;
    bool _hasStarted = false;
    DESCRIBE(SceneObjectEnabledSignaler, ())
};

// Fulfilled if the last report about a node with that name was the wanted one. Reports from before it became active are
// not known.
class SceneObjectWithNameEnabledCondition : public Condition {
public:
    void Construct(SceneObjectEnabledSignal& signal) { _signal = &signal; }

private:
    void Activate() override;
    void onReport(engine::Node& node, bool isEnabled);
    virtual std::string ObjectName() const { return _objectName; }

    SceneObjectEnabledSignal* _signal = nullptr;
    std::string _objectName;
    bool _shouldBeEnabled = true;
    DESCRIBE(SceneObjectWithNameEnabledCondition, (_objectName, _shouldBeEnabled), Condition)
};

// Like SceneObjectWithNameEnabledCondition, but for copies of a template.
class PrefabInstanceEnabledCondition : public SceneObjectWithNameEnabledCondition {
    std::string ObjectName() const override { return _template.Name + "(Clone)"; }

    engine::Template<engine::Node> _template;
    DESCRIBE(PrefabInstanceEnabledCondition, (_template), SceneObjectWithNameEnabledCondition)
};

// Counts the components of each kind that are switched on. Only those with a ComponentEnabledSignaler are known.
class ComponentEnabledSignal {
public:
    Observable<int>& CountOf(std::type_index kind) { return _counts[kind]; }

private:
    std::map<std::type_index, Observable<int>> _counts;
};

// Adds one to the count of its kind while it is switched on.
class ComponentEnabledSignaler : public engine::Component {
public:
    void Construct(ComponentEnabledSignal& signal) { _count = &signal.CountOf(typeid(*this)); }

private:
    void OnEnabled() override { *_count += 1; }
    void OnDisabled() override { *_count -= 1; }

    Observable<int>* _count = nullptr;
    DESCRIBE(ComponentEnabledSignaler, ())
};

// Fulfilled while any signaler of a kind is switched on, or while none is.
class ComponentEnabledCondition : public Condition {
public:
    void Construct(ComponentEnabledSignal& signal) { _count = &signal.CountOf(signaler()); }

private:
    virtual std::type_index signaler() const = 0;
    void Activate() override { keepWhileActive(_count->Watch({this, &ComponentEnabledCondition::evaluate})); }
    void evaluate() { setFulfilled((**_count > 0) == _shouldBeEnabled); }

    const Observable<int>* _count = nullptr;
    bool _shouldBeEnabled = true;
    DESCRIBE(ComponentEnabledCondition, (_shouldBeEnabled), Condition)
};

class PopupViewEnabledSignaler : public ComponentEnabledSignaler {
    DESCRIBE(PopupViewEnabledSignaler, (), ComponentEnabledSignaler)
};

class PopupViewEnabledCondition : public ComponentEnabledCondition {
    std::type_index signaler() const override { return typeid(PopupViewEnabledSignaler); }
    DESCRIBE(PopupViewEnabledCondition, (), ComponentEnabledCondition)
};

// Fulfilled for half a second after the player has tapped a popup's collect button.
class PopupCollectButtonTapedCondition : public Condition {
public:
    void Construct(MessagingService& messages, AsyncProcessor& processor);

private:
    virtual EventKey<> event() const { return GeneralEvents::PopupCollectButtonTaped; }
    void Activate() override;
    engine::Routine hold();

    MessagingService* _messages = nullptr;
    AsyncProcessor* _processor = nullptr;
    DESCRIBE(PopupCollectButtonTapedCondition, (), Condition)
};

class PopupCloseButtonTapedCondition : public PopupCollectButtonTapedCondition {
    EventKey<> event() const override { return GeneralEvents::PopupCloseButtonTaped; }
    DESCRIBE(PopupCloseButtonTapedCondition, (), PopupCollectButtonTapedCondition)
};

// Fulfilled while a certain view, or any view, is shown on a stack, or while it is not. When the stack is destroyed,
// the condition keeps its value.
class ViewActiveCondition : public Condition {
public:
    void Construct(ViewService& views) { _views = &views; }

private:
    void Activate() override;
    void Deactivate() override { _following.End(); }
    void follow(ViewStackType type);
    void evaluate(ViewType shown);

    ViewService* _views = nullptr;
    ViewStackType _viewStackType = ViewStackType::ScreenStack;
    ViewType _viewType = ViewType::Undefined;
    bool _shouldBeActive = true;
    engine::Subscription _following;
    DESCRIBE(ViewActiveCondition, (_viewStackType, _viewType, _shouldBeActive), Condition)
};
