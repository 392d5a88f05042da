#pragma once
#include "engine/ui/button.hpp"
#include "shell/views/views.hpp"

// A tab of a screen with a view stack. It shows its page in the stack, and looks selected while that page is shown.
class ViewTab : public engine::Component {
    void OnStart() override;
    void open(bool isChecked);
    void follow(ViewType shown) { _toggle->SetChecked(shown == _view); }

    ViewType _view = ViewType::Undefined;
    engine::Ref<engine::Toggle> _toggle;
    engine::Ref<ViewStack> _stack;
    DESCRIBE(ViewTab, (_view, _toggle, _stack))
};
