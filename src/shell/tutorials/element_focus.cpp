#include "element_focus.hpp"

void ElementFocusRepository::FocusElement(const std::string& key) const {
    if (!HasKey(key)) throw std::out_of_range("There is no focus action for key " + key);
    _actions.at(key)();
}

engine::Callback<> FocusUnitInScrollView::deed() const {
    return [elements = _elements, key = ElementFocusRepository::UnitKey(_unitID)] { elements->FocusElement(key); };
}
