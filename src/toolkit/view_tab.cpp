/*
 * Links a tab's toggle and its view stack in both directions; at the start, a page already open
 * wins over the toggle.
 */
#include "view_tab.hpp"

void ViewTab::OnStart() {
    Keep(_toggle->OnChanged.Subscribe({this, &ViewTab::open}));
    Keep(_stack->OnChange.Subscribe({this, &ViewTab::follow}));
    if (_stack->IsEmpty()) open(_toggle->IsChecked());
    else follow(_stack->GetActiveViewType());
}

void ViewTab::open(bool isChecked) {
    if (isChecked && _stack->GetActiveViewType() != _view) _stack->This(_view);
}
