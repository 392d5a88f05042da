/*
 * Taps a button that sells for diamonds and watches the label that shows its price. The fixture
 * binds a kingdom and a signal to the root of the world, and the journal notes the button's
 * signals in the order they arrive. A test changes the price or the stock, lets time pass and then
 * compares journal, stock and label colour.
 */
#include "economy/wallets.hpp"
#include "engine/hand_fixture.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/setup.hpp"

class DiamondButton : public HandTest {
protected:
    DiamondButton() {
        shop::Register(_design);
        AddDesign(R"({ "name": "Red", "Clip": { "Tracks": { "colour": [[1, "#FF0000"]] } } })", "clips");
        _world.Root().Context().Instance(HardCurrencyService(_kingdom));
        _world.Root().Context().Instance(_notEnough);
        Note(_notEnough, "shop");
    }

    KingdomData _kingdom;
    NotEnoughDiamondsSignal _notEnough;
};

TEST_F(DiamondButton, TakesItsPriceOrLeadsToTheShop) {
    Show(
        R"({ "name": "Buy", "Rect": [0, 0, 400, 120], "Button": { "DipSeconds": 0 }, "TrackingID": {}, "Timeline": { "Clip": "Red" },
              "Label": { "Style": "plain" }, "DiamondPrice": { "_tooDear": "#FF0000" }, "DiamondCostsButton": {} })");
    auto& button = Get<DiamondCostsButton>("Buy");
    Note(button.OnBuySucessful, "bought");
    Note(button.OnBuyFailed, "failed");
    // A price loses its fraction: 100.9 takes 100, and 0.5 becomes nothing, which a tap ignores
    // like -5 or NAN. At 101 the shop signal carries the whole price, not the missing 1. A Deal
    // replaces the payment: the stock stays at 100, and a false result sends neither signal.
    const struct {
        double Costs;
        std::function<bool()> Deal;
        const char* Outcome;
        double Left;
    } cases[] = {{100.9, {}, "bought", 0},
                 {101, {}, "failed shop101", 100},
                 {0.5, {}, "", 100},
                 {-5, {}, "", 100},
                 {NAN, {}, "", 100},
                 {40, [] { return true; }, "bought", 100},
                 {40, [] { return false; }, "", 100}};
    for (const auto& [costs, deal, outcome, left] : cases) {
        _kingdom.HardCurrencyStock = 100;
        button.SetCosts(costs);
        button.Deal = deal;
        Pass(60);  // it ignores early taps
        Tap("Buy");
        EXPECT_EQ(_journal.Read(), outcome) << costs;
        EXPECT_EQ(_kingdom.HardCurrencyStock, left) << costs;
    }

    button.SetCosts(0);
    Pass();
    button.SetCosts(50);
    Pass(2);
    Tap("Buy");
    EXPECT_EQ(_journal.Read(), "") << "a tap that was free a moment ago";

    button.SetCosts(200);
    // A reference, so the later check sees what the label has become. The colour is expected right
    // after SetCosts, without a Pass.
    const std::optional<engine::Colour>& colour = Get<engine::Label>("Buy").Fill;
    EXPECT_TRUE(colour);
    _kingdom.HardCurrencyStock = 200;
    Pass();
    EXPECT_FALSE(colour);
}

TEST_F(DiamondButton, ColoursAPriceThatWasSetWhileItWasHidden) {
    Show(R"({ "name": "Price", "active": false, "Rect": [0, 0, 400, 120], "Label": { "Style": "plain" },
              "DiamondPrice": { "_tooDear": "#FF0000" } })");
    auto& price = Get<DiamondPrice>("Price");
    const std::optional<engine::Colour>& colour = Get<engine::Label>("Price").Fill;
    // The price is set before the node is active, so the colour has to be there once it is shown.
    // A stock equal to the price is enough to clear it.
    price.Show(100);
    price.Owner().SetActive(true);
    Pass();
    EXPECT_TRUE(colour);
    _kingdom.HardCurrencyStock = 100;
    Pass();
    EXPECT_FALSE(colour);
}
