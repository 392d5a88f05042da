/*
 * Connects tutorials with lists through text keys: a setter registers its Execute, and a focus
 * request looks it up and calls it.
 */
#include "element_focus.hpp"

void ElementFocusRepository::FocusElement(const std::string& key) const {
    if (!HasKey(key)) throw std::out_of_range("There is no focus action for key " + key);
    _actions.at(key)();
}

void ElementFocusRepository::FocusUnit(const std::string& unitID) const {
    // The key for a unit is like "TroopScrollViewItem Ornithopter", so a setter for units must
    // return the same form from Key.
    FocusElement(engine::NameOf(ElementFocusKey::TroopScrollViewItem) + " " + unitID);
}

void ElementFocusSetter::Subscribe() {
    _elements->AddAction(Key(), {this, &ElementFocusSetter::Execute});
    _isSubscribed = true;
}

void ElementFocusSetter::Unsubscribe() {
    // A setter that never subscribed must not remove the action that another one registered under
    // the same key.
    if (std::exchange(_isSubscribed, false)) _elements->RemoveAction(Key());
}

engine::Routine FocusUnitInScrollView::focus() {
    co_await engine::Seconds(_delay);
    _elements->FocusUnit(_unitID);
}
