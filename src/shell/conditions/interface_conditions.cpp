#include "interface_conditions.hpp"

#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/text_tools.hpp"

void SceneObjectWithNameEnabledCondition::Activate() {
    keepWhileActive(_signal->Subscribe({this, &SceneObjectWithNameEnabledCondition::onReport}));
    setFulfilled(!_shouldBeEnabled);
}

void SceneObjectWithNameEnabledCondition::onReport(engine::Node& node, bool isEnabled) {
    if (node.Name == ObjectName()) setFulfilled(isEnabled == _shouldBeEnabled);
}

void PopupCollectButtonTapedCondition::Construct(MessagingService& messages, AsyncProcessor& processor) {
    _messages = &messages;
    _processor = &processor;
}

void PopupCollectButtonTapedCondition::Activate() {
    keepWhileActive(_messages->Subscribe(event(), [this] { _processor->Start(hold()); }));
}

engine::Routine PopupCollectButtonTapedCondition::hold() {
    setFulfilled(true);
    co_await engine::Seconds(0.5);
    setFulfilled(false);
}

void ViewActiveCondition::Activate() {
    keepWhileActive(_views->OnViewStackRegistered.Subscribe({this, &ViewActiveCondition::follow}));
    if (_views->IsStackRegistered(_viewStackType)) follow(_viewStackType);
    else evaluate(ViewType::Undefined);
}

void ViewActiveCondition::follow(ViewStackType type) {
    if (type != _viewStackType) return;
    ViewStack& stack = _views->GetStack(type);
    _following = stack.OnChange.Subscribe({this, &ViewActiveCondition::evaluate});
    evaluate(stack.GetActiveViewType());
}

void ViewActiveCondition::evaluate(ViewType shown) {
    const bool isActive = shown != ViewType::Undefined && (_viewType == ViewType::Undefined || shown == _viewType);
    setFulfilled(isActive == _shouldBeActive);
    engine::LogInfo(Format("Is View active? {0} | {1} | {2}", engine::NameOf(_viewStackType), engine::NameOf(_viewType),
                           isActive == _shouldBeActive ? "True" : "False"));
}
