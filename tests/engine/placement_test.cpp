/*
 * Checks how nodes combine their placement with that of their parents and what a change of parent
 * keeps. Places are compared within 1e-4, as turns are not exact.
 */
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "journal.hpp"

using namespace engine;

static void expectNear(const glm::vec3& a, const glm::vec3& b) {
    for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(a[axis], b[axis], 1e-4) << "axis " << axis;
}

TEST(Placements, StayWhereTheyAreOrGoAlongWithANewParent) {
    Design design;
    World world(design);
    design.Add(R"([{ "name": "Yard", "at": [10, 0, 0], "turn": 90, "scale": 2, "children": [
                       { "name": "Cart", "at": [1, 0, 0], "turn": [10, 20, 30], "scale": [1, 3, 1] } ] },
                   { "name": "Barn", "at": [0, 5, 0], "turn": [0, -30, 0] }])",
               "test.json");
    Node& yard = world.Make("Yard", world.Root());
    Node& barn = world.Make("Barn", world.Root());
    Node& cart = *yard.Find("Cart");
    // The yard doubles (1, 0, 0) and turns it by 90 degrees about the y axis to (0, 0, -2), then
    // adds its own place.
    expectNear(cart.Position(), {10, 0, -2});

    const glm::mat4 before = cart.ToWorld();
    cart.SetParent(barn, Node::Keep::PlaceInWorld);
    for (int column = 0; column < 4; ++column) expectNear(cart.ToWorld()[column], before[column]);

    cart.MoveTo({1, 2, 3});
    expectNear(cart.Position(), {1, 2, 3});
    // Place sets the place within the parent, unlike MoveTo. SetParent keeps it by default, so
    // under the yard (0, 0, 2) becomes (4, 0, 0) plus 10.
    cart.Place({{0, 0, 2}});
    cart.SetParent(yard);
    expectNear(cart.Position(), {14, 0, 0});
}
