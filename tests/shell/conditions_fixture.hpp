#pragma once
#include "engine/interface_fixture.hpp"
#include "shell/conditions/condition.hpp"

// A condition that the test sets by hand.
class Lever : public Condition {
public:
    using Condition::setFulfilled;
    bool IsActive = false;

private:
    void Activate() override { IsActive = true; }
    void Deactivate() override { IsActive = false; }
    DESCRIBE(Lever, (), Condition)
};

// A canvas with conditions and blockables. A, B and C are conditions that the test sets by hand.
class ConditionsTest : public InterfaceTest {
protected:
    ConditionsTest();

    void Add(const std::string& entries);
    template <class T = Condition> T& Live(const std::string& name) {
        return _context.Get<ConditionsData>().At<T>(name);
    }
    void Set(const std::string& lever, bool isOn = true) { Live<Lever>(lever).setFulfilled(isOn); }

    engine::Container& _context = _world.Root().Context();
    int _files = 0;
};
