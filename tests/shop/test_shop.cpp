/*
 * Gives the tests a shop to play with: a store whose answers wait until the test calls for them,
 * and the bindings that add the shop to a test kingdom. Connect and Buy only queue their answers,
 * and Answer delivers them. WithShop wraps the setup step of a setting, so a test can still add
 * bindings of its own.
 */
#include "test_shop.hpp"

#include "economy/blueprints.hpp"
#include "engine/design/design.hpp"
#include "foundation/module_manager.hpp"
#include "shop/membership.hpp"
#include "shop/setup.hpp"

void ScriptedStore::Connect(const std::vector<std::string>& ids,
                            engine::Callback<std::vector<engine::StoreProduct>> done) {
    std::vector<engine::StoreProduct> sold;
    for (const std::string& id : ids) sold.push_back({id, 4.99, "EUR", "4.99 €"});
    Answers.push_back([=] { done(sold); });
}

void ScriptedStore::Buy(const std::string& id, const std::string& buyer,
                        engine::Callback<engine::StoreResult, engine::StorePurchase> done) {
    engine::StorePurchase purchase;
    // An Unanswered purchase is charged and kept like a Paid one, so Unfinished reports it until
    // Finish is called. With other results the purchase stays empty and Charges does not grow.
    if (NextResult == engine::StoreResult::Paid || NextResult == engine::StoreResult::Unanswered)
        Paid.push_back(purchase = {id, "order " + std::to_string(++Charges), "a&b=c", buyer});
    // The result is copied now. A later change of NextResult does not alter an answer that is
    // already waiting.
    Answers.push_back([=, result = NextResult] { done(result, purchase); });
}

void ScriptedStore::Finish(const std::string& id) {
    std::erase_if(Paid, [&](const engine::StorePurchase& each) { return each.TransactionId == id; });
}

void ScriptedStore::Answer() {
    // The list is emptied before the calls, so an answer may itself call Buy or Connect. What that
    // queues waits for the next Answer.
    for (const auto& answer : std::exchange(Answers, {})) answer();
}

KingdomSetting TestShop::WithShop(KingdomSetting setting, ScriptedStore* store) {
    // The former More is copied into the new one before it is replaced, and it runs last, when the
    // shop is already bound.
    setting.More = [store, more = setting.More](engine::Container& context) {
        // A store handed in belongs to the caller and can outlive the game, as a test of several
        // runs needs. Otherwise each game gets its own.
        if (store) context.Instance<engine::Store>(*store);
        else context.Single<ScriptedStore, engine::Store>();
        context.Single<ModuleManager>();
        shop::Register(context.Get<engine::Design>());
        shop::Bind(context);
        if (more) more(context);
    };
    return setting;
}

void CompleteCollections(TestKingdom& game, int missingParts) {
    // Parts are granted one by one until just missingParts are left. If fewer are missing already,
    // nothing is granted.
    BluePrintDropService& drops = game.Get<BluePrintDropService>();
    while (drops.CountMissing() > missingParts) game.Get<BluePrintService>().Grant(drops.RandomNewWeighted().value());
    game.Get<PremiumTimeService>().GrantForever();
}
