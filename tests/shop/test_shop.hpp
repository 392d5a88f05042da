#pragma once
#include "economy/test_kingdom.hpp"
#include "economy/wallets.hpp"
#include "engine/platform/store.hpp"
#include "foundation/module_manager.hpp"
#include "shop/setup.hpp"

// A store that answers as the test has set it. It can be used for several runs of the game.
struct ScriptedStore : engine::Store {
    engine::StoreResult NextResult = engine::StoreResult::Paid;
    int Charges = 0;
    std::vector<engine::StorePurchase> Paid;
    std::vector<engine::Callback<>> Answers;

    void Connect(const std::vector<std::string>& ids,
                 engine::Callback<std::vector<engine::StoreProduct>> done) override {
        std::vector<engine::StoreProduct> sold;
        for (const std::string& id : ids) sold.push_back({id, 4.99, "EUR", "4.99 €"});
        Answers.push_back([=] { done(sold); });
    }
    void Buy(const std::string& id, const std::string& buyer,
             engine::Callback<engine::StoreResult, engine::StorePurchase> done) override {
        engine::StorePurchase purchase;
        if (NextResult == engine::StoreResult::Paid || NextResult == engine::StoreResult::Unanswered)
            Paid.push_back(purchase = {id, "order " + std::to_string(++Charges), "a&b=c", buyer});
        Answers.push_back([=, result = NextResult] { done(result, purchase); });
    }
    std::vector<engine::StorePurchase> Unfinished() const override { return Paid; }
    void Finish(const std::string& id) override {
        std::erase_if(Paid, [&](const engine::StorePurchase& each) { return each.TransactionId == id; });
    }
    void Answer() {
        for (const auto& answer : std::exchange(Answers, {})) answer();
    }
};

// A kingdom that has started, with its shop, and without diamonds.
class TestShop : public TestKingdom {
public:
    explicit TestShop(const KingdomSetting& setting = {}, ScriptedStore* store = nullptr)
        : TestKingdom(WithShop(setting, store)) {}

    Observable<double>& Diamonds = Kingdom.HardCurrencyStock;

    static KingdomSetting WithShop(KingdomSetting setting, ScriptedStore* store = nullptr) {
        setting.More = [store, more = setting.More](engine::Container& context) {
            if (store) context.Instance<engine::Store>(*store);
            else context.Single<ScriptedStore, engine::Store>();
            context.Single<ModuleManager>();
            shop::Register(context.Get<engine::Design>());
            shop::Bind(context);
            if (more) more(context);
        };
        return setting;
    }
};
