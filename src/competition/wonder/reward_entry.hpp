#pragma once
// The view of one entry in a reward table: the ranks, a card for each package, and one card for all other rewards.
#include "shop/reward_views/reward_displays.hpp"
#include "shop/screens/shop_elements.hpp"
#include "shop/spare_rewards.hpp"
#include "wonder.hpp"

class PackageService;
class VIPService;
class WonderRankingViewSettings;

// Shows one entry of a reward table. Config can be changed to another entry of the same season.
class WonderRewardEntry : public engine::Component {
public:
    struct Position {
        int Index = 0;
    };
    void Construct(const Position& position) { _rewardIndex = position.Index; }

    Observable<const WonderRewardConfig*> Config;  // null until it is set; the popup keeps the season that owns it

private:
    void OnStart() override;

    engine::Ref<const WonderRankingViewSettings> _settings;
    std::optional<engine::Ref<engine::Image>> _background;
    engine::Ref<engine::Label> _header;
    std::vector<engine::Ref<engine::Node>> _medals;  // for the first entries of the table, in their order
    int _rewardIndex = 0;
    DESCRIBE(WonderRewardEntry, (_settings, _background, _header, _medals))
};

// Shows the ranks of an entry, starting at 1, such as "1" or "4 - 10".
class WonderRewardRankRange : public engine::Component {
    void OnStart() override { Keep(_entry->Config.Watch({this, &WonderRewardRankRange::show})); }
    void show();

    engine::Ref<WonderRewardEntry> _entry;
    engine::Ref<Localize> _text;
    DESCRIBE(WonderRewardRankRange, (_entry, _text))
};

// The card with all rewards that are not packages.
class WonderBonusItemsRewardDetails : public ShopElement {
public:
    void Construct(const ::RewardConfig& reward) { RewardConfig = &reward; }
    Observable<const ::RewardConfig*> RewardConfig;

private:
    DESCRIBE(WonderBonusItemsRewardDetails, (), ShopElement)
};

// The reward icons on a WonderBonusItemsRewardDetails card.
class WonderBonusRewardsContainer : public RewardsDisplay {
    void OnStart() override;
    ::RewardConfig RewardConfig() const override { return spares().Due(**_rewardEntry->RewardConfig); }

    engine::Ref<WonderBonusItemsRewardDetails> _rewardEntry;
    DESCRIBE(WonderBonusRewardsContainer, (_rewardEntry), RewardsDisplay)
};

// The texts on a WonderBonusItemsRewardDetails card: one for each kind of reward that has a text, and one for each
// portrait.
class WonderBonusRewardsDescriptionContainer : public engine::Component {
public:
    void Construct(const SpareRewardService& spares) { _spares = &spares; }
    void updateDescriptions();

private:
    void OnStart() override;
    void createDescriptionEntry(const std::string& locaID, double amount);

    engine::Ref<WonderBonusItemsRewardDetails> _bonusRewardsEntry;
    engine::Ref<engine::Node> _hook;
    engine::Template<Localize> _description;
    std::vector<engine::Ref<Localize>> _descriptions;
    const SpareRewardService* _spares = nullptr;
    DESCRIBE(WonderBonusRewardsDescriptionContainer, (_bonusRewardsEntry, _hook, _description))
};

// Updates the cards when the entry changes. Cards of the same kind are used again.
class WonderRewardDetailEntryContainer : public engine::Component {
public:
    void Construct(Shop& shop, const VIPService& vip, const ShopCatalogue& catalogue, const PackageService& packages);
    void updateRewardEntries();

private:
    struct Card {
        engine::Ref<ShopElement> Element;
        std::string TemplateName;
    };
    void OnStart() override;
    ShopElement& cardAt(std::size_t index, const engine::Template<ShopElement>& kind);
    std::optional<ProductInfo> productOf(PaymentPackage package) const;
    void updateBonusItems(const RewardConfig& reward);

    engine::Ref<WonderRewardEntry> _rewardEntry;
    engine::Ref<engine::Node> _hook, _below;
    int _packagesBesideItems = 1;  // after more packages, the card with all other rewards stands below them
    engine::Ref<const ShopPrefabs> _shopPrefabs;
    engine::Template<WonderBonusItemsRewardDetails> _bonusItemsPrefab;
    // Beside a package, a portrait has a row of its own, as half a row is too short for its name.
    engine::Template<WonderBonusItemsRewardDetails> _besidePackagePrefab{"WonderItemsBesidePackage"};
    Shop* _shop = nullptr;
    const VIPService* _vip = nullptr;
    const ShopCatalogue* _catalogue = nullptr;
    const PackageService* _packageService = nullptr;
    std::vector<Card> _packages;
    engine::Ref<WonderBonusItemsRewardDetails> _bonusItems;
    bool _areItemsBesidePackage = false;
    DESCRIBE(WonderRewardDetailEntryContainer,
             (_rewardEntry, _hook, _below, _packagesBesideItems, _shopPrefabs, _bonusItemsPrefab, _besidePackagePrefab))
};
