#pragma once
// One entry of a reward table on the screen: its ranks, its packages as cards, and all else as icons and lines.
#include "shop/reward_views/reward_displays.hpp"
#include "shop/screens/shop_elements.hpp"
#include "wonder.hpp"

class VIPService;
class WonderRankingViewSettings;

// An entry in the look of its position in the table. It can be given other entries of the same season.
class WonderRewardEntry : public engine::Component {
public:
    struct Position {
        int Index = 0;
    };
    void Construct(const Position& position) { _rewardIndex = position.Index; }

    Observable<const WonderRewardConfig*> Config;  // none at first; it lies in a season that the popup keeps

private:
    void OnStart() override;

    engine::Ref<const WonderRankingViewSettings> _settings;
    std::optional<engine::Ref<engine::Image>> _background;
    engine::Ref<engine::Label> _header;
    std::vector<engine::Ref<engine::Node>> _medals;  // of the first entries
    int _rewardIndex = 0;
    DESCRIBE(WonderRewardEntry, (_settings, _background, _header, _medals))
};

// The ranks of an entry, counted from 1: "1", or "4 - 10".
class WonderRewardRankRange : public engine::Component {
    void OnStart() override { Keep(_entry->Config.Watch({this, &WonderRewardRankRange::show})); }
    void show();

    engine::Ref<WonderRewardEntry> _entry;
    engine::Ref<Localize> _text;
    DESCRIBE(WonderRewardRankRange, (_entry, _text))
};

// The card for all of a reward that is no package.
class WonderBonusItemsRewardDetails : public ShopElement {
public:
    void Construct(const ::RewardConfig& reward) { RewardConfig = &reward; }
    Observable<const ::RewardConfig*> RewardConfig;

private:
    DESCRIBE(WonderBonusItemsRewardDetails, (), ShopElement)
};

// The icons of that card.
class WonderBonusRewardsContainer : public RewardsDisplay {
    void OnStart() override;
    ::RewardConfig RewardConfig() const override { return **_rewardEntry->RewardConfig; }

    engine::Ref<WonderBonusItemsRewardDetails> _rewardEntry;
    DESCRIBE(WonderBonusRewardsContainer, (_rewardEntry), RewardsDisplay)
};

// The lines of that card: one for each kind of reward that has a text, and for each portrait.
class WonderBonusRewardsDescriptionContainer : public engine::Component {
public:
    void updateDescriptions();

private:
    void OnStart() override;
    void createDescriptionEntry(const std::string& locaID, double amount);

    engine::Ref<WonderBonusItemsRewardDetails> _bonusRewardsEntry;
    engine::Ref<engine::Node> _hook;
    engine::Template<Localize> _description;
    std::vector<engine::Ref<Localize>> _descriptions;
    DESCRIBE(WonderBonusRewardsDescriptionContainer, (_bonusRewardsEntry, _hook, _description))
};

// Keeps the cards of an entry in step with its reward, and reuses those that still fit.
class WonderRewardDetailEntryContainer : public engine::Component {
public:
    void Construct(Shop& shop, const VIPService& vip, const ShopCatalogue& catalogue);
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
    engine::Ref<engine::Node> _hook;
    engine::Ref<const ShopPrefabs> _shopPrefabs;
    engine::Template<WonderBonusItemsRewardDetails> _bonusItemsPrefab;
    Shop* _shop = nullptr;
    const VIPService* _vip = nullptr;
    const ShopCatalogue* _catalogue = nullptr;
    std::vector<Card> _packages;
    engine::Ref<WonderBonusItemsRewardDetails> _bonusItems;
    DESCRIBE(WonderRewardDetailEntryContainer, (_rewardEntry, _hook, _shopPrefabs, _bonusItemsPrefab))
};
