#pragma once
#include "tutorial_view.hpp"

// Lets a tutorial bring an element of a list into view without knowing the list.
class ElementFocusRepository {
public:
    static std::string UnitKey(const std::string& unitID) { return "TroopScrollViewItem " + unitID; }

    void AddAction(const std::string& key, engine::Callback<> action) { _actions[key] = std::move(action); }
    void RemoveAction(const std::string& key) { _actions.erase(key); }
    bool HasKey(const std::string& key) const { return _actions.contains(key); }
    void FocusElement(const std::string& key) const;

private:
    std::map<std::string, engine::Callback<>> _actions;
};

class FocusUnitInScrollView : public TutorialEffect {
public:
    void Construct(ElementFocusRepository& elements) { _elements = &elements; }

private:
    engine::Callback<> deed() const override;

    ElementFocusRepository* _elements = nullptr;
    std::string _unitID = "Ornithopter";
    DESCRIBE(FocusUnitInScrollView, (_unitID), TutorialEffect)
};
