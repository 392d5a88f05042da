#pragma once
#include "economy/test_kingdom.hpp"
#include "engine/platform/store.hpp"

// A store that answers as the test has set it. It can be used for several runs of the game.
struct ScriptedStore : engine::Store {
    engine::StoreResult NextResult = engine::StoreResult::Paid;
    int Charges = 0;
    std::vector<engine::StorePurchase> Paid;
    std::vector<engine::Callback<>> Answers;

    void Connect(const std::vector<std::string>& ids,
                 engine::Callback<std::vector<engine::StoreProduct>> done) override;
    void Buy(const std::string& id, const std::string& buyer,
             engine::Callback<engine::StoreResult, engine::StorePurchase> done) override;
    std::vector<engine::StorePurchase> Unfinished() const override { return Paid; }
    void Finish(const std::string& id) override;
    void Answer();
};

// A kingdom that has started, with its shop, and without diamonds.
class TestShop : public TestKingdom {
public:
    explicit TestShop(const KingdomSetting& setting = {}, ScriptedStore* store = nullptr)
        : TestKingdom(WithShop(setting, store)) {}

    Observable<double>& Diamonds = Kingdom.HardCurrencyStock;

    static KingdomSetting WithShop(KingdomSetting setting, ScriptedStore* store = nullptr);
};

// Finds all blueprint parts but some, and begins premium for ever.
void CompleteCollections(TestKingdom& game, int missingParts = 0);
