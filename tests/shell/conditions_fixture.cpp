/*
 * Prepares the levers A, B and C for the condition tests, registering the types before the design
 * entries that use them.
 */
#include "conditions_fixture.hpp"

#include "engine/design/register.hpp"
#include "shell/conditions/setup.hpp"

ConditionsTest::ConditionsTest() {
    shell::conditions::Register(_design);
    _design.Register<Lever>();
    Add(R"({ "name": "A", "Lever": {} }, { "name": "B", "Lever": {} }, { "name": "C", "Lever": {} })");
    shell::conditions::Bind(_context);
}

void ConditionsTest::Add(const std::string& entries) {
    // The counter gives each addition a file name of its own.
    AddDesign("[" + entries + "]", "file" + std::to_string(++_files));
}
