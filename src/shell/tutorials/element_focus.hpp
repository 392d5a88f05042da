#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"

BOOST_DEFINE_ENUM_CLASS(ElementFocusKey, TroopScrollViewItem)

// Lets a tutorial scroll to an element of a list without knowing the list.
class ElementFocusRepository {
public:
    void AddAction(const std::string& key, engine::Callback<> action) { _actions[key] = std::move(action); }
    void RemoveAction(const std::string& key) { _actions.erase(key); }
    bool HasKey(const std::string& key) const { return _actions.contains(key); }
    void FocusElement(const std::string& key) const;
    void FocusUnit(const std::string& unitID) const;

private:
    std::map<std::string, engine::Callback<>> _actions;
};

// Registers its element in the repository, from Subscribe until it is destroyed.
class ElementFocusSetter : public engine::Component {
public:
    void Construct(ElementFocusRepository& elements) { _elements = &elements; }

    virtual std::string Key() const { return engine::NameOf(_key); }
    virtual void Subscribe();
    virtual void Unsubscribe();
    virtual void Execute() = 0;  // scrolls to the element

private:
    void OnDestroyed() override { Unsubscribe(); }

    ElementFocusKey _key = ElementFocusKey::TroopScrollViewItem;
    ElementFocusRepository* _elements = nullptr;
    bool _isSubscribed = false;
    DESCRIBE(ElementFocusSetter, (_key))
};

// Scrolls the troop list to a unit whenever it is enabled. The tutorial step may last longer than the list, which then
// opens again.
class FocusUnitInScrollView : public engine::Component {
public:
    void Construct(const ElementFocusRepository& elements) { _elements = &elements; }

private:
    void OnEnabled() override { _focusing = Start(focus()); }
    void OnDisabled() override { _focusing.Stop(); }
    engine::Routine focus();

    const ElementFocusRepository* _elements = nullptr;
    float _delay = 0.2f;  // the list needs a moment to open
    std::string _unitID = "Ornithopter";
    engine::RoutineHandle _focusing;
    DESCRIBE(FocusUnitInScrollView, (_delay, _unitID))
};
