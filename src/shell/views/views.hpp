#pragma once
#include <map>

#include "back_actions.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/show_hide.hpp"

// clang-format off
enum class ViewType {
    Undefined, ShopScreen, SettingsScreen, AchievementsScreen, BluePrintsScreen, DailyBonusCardsScreen, AccountScreen,
    ChatTab = 8, WonderView = 10, MilitaryScreen = 12, MilitaryMainView, MilitaryTroopView, MilitaryRankingView,
    MilitaryLeagueView, MilitaryInventoryView = 20, AccountTab_Name = 30, AccountTab_Chat, AccountTab_Settings,
    ShopInventoryTab = 100, ShopDiamandsTab, ShopPremiumTab, ShopDailyBonusTab,
    WonderBuildingTab = 200, WonderDonorsTab
};
// clang-format on
BOOST_DESCRIBE_ENUM(ViewType, Undefined, ShopScreen, SettingsScreen, AchievementsScreen, BluePrintsScreen,
                    DailyBonusCardsScreen, AccountScreen, ChatTab, WonderView, MilitaryScreen, MilitaryMainView,
                    MilitaryTroopView, MilitaryRankingView, MilitaryLeagueView, MilitaryInventoryView, AccountTab_Name,
                    AccountTab_Chat, AccountTab_Settings, ShopInventoryTab, ShopDiamandsTab, ShopPremiumTab,
                    ShopDailyBonusTab, WonderBuildingTab, WonderDonorsTab)

enum class ViewStackType {
    Undefined,
    ScreenStack,
    ShopTabStack,
    WonderTabStack = 4,
    MilitaryViewStack,
    AccountTabStack
};
BOOST_DESCRIBE_ENUM(ViewStackType, Undefined, ScreenStack, ShopTabStack, WonderTabStack, MilitaryViewStack,
                    AccountTabStack)

class ViewService;
class ViewStack;

// A screen, or a tab of a screen. If its node has a ShowHide, that shows and hides it, and hiding it goes back to the
// view before.
//     { "name": "ShopScreen", "use": "Screen", "View": {} }
class View : public engine::Component {
public:
    void Construct(BackActionService& backActions);

    void Back();
    engine::Event<> OnShow, OnHide;

private:
    friend class ViewStack;
    void show(ViewStack& stack);
    void hide();
    void leave();

    bool _takesBackKey = true;  // false for a tab, whose screen handles the back key
    engine::Ref<engine::ShowHide> _motion;
    bool _isCopy = false;
    engine::Ref<ViewStack> _stack;  // set while the view is shown
    BackActionService* _backActions = nullptr;
    engine::Subscription _back;
    DESCRIBE(View, (_takesBackKey, _motion, Back, OnShow, OnHide))
};

// Shows one of several views at a time, or one in front of another. Those in `_templates` are created beneath its node
// and destroyed again; those in `_placed` exist already, and are switched on and off.
//     "ViewStack": { "_type": "ShopTabStack", "_placed": { "ShopPremiumTab": "#Premium" } }
class ViewStack : public engine::Component {
public:
    void Construct(ViewService& views) { _views = &views; }

    void This(ViewType type);  // replaces all views that are shown
    void Over(ViewType type);  // goes in front of the view that is shown, to which Back then leads
    void Back();
    void Clear();

    bool Has(ViewType type) const { return _templates.contains(type) || _placed.contains(type); }
    ViewType GetActiveViewType() const { return IsEmpty() ? ViewType::Undefined : _shown.back().Type; }
    bool IsEmpty() const { return _shown.empty() || !_shown.back().Page; }
    engine::Event<ViewType> OnChange;

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void hideFrontmost();
    void hideAll();

    struct Shown {
        engine::Ref<View> Page;
        ViewType Type;
    };

    ViewStackType _type = ViewStackType::Undefined;
    std::map<ViewType, engine::Template<View>> _templates;
    std::map<ViewType, engine::Ref<View>> _placed;
    ViewService* _views = nullptr;
    std::vector<Shown> _shown;  // the last one is in front
    DESCRIBE(ViewStack, (_type, _templates, _placed, Back, Clear, OnChange))
};

// Knows the view stacks that exist at the moment. If there are two of the same type, the newer one is used.
class ViewService {
public:
    ViewStack& GetStack(ViewStackType type) const;
    bool IsStackRegistered(ViewStackType type) const;
    engine::Event<ViewStackType> OnViewStackRegistered, OnViewStackUnregistered;

private:
    friend class ViewStack;
    std::map<ViewStackType, engine::Ref<ViewStack>> _stacks;
};

// What the player lacked when the shop opened for it. The tab that sells it says so for as long as it is missing.
struct ShopNeed {
    std::string Text;                 // id of the text, in which {0} is the missing amount; with ".one" it is for 1
    std::function<double()> Missing;  // 0 or less once the player has enough; empty if the shop opened without a need
    ViewType Tab = ViewType::Undefined;  // set when the shop opens
};

// Opens the main screens from anywhere in the game. The way back from a shop that opened with a tab leads to the screen
// before it.
class NavigationService {
public:
    NavigationService(const ViewService& views, ShopNeed& need) : _views(views), _need(need) {}

    void Open(ViewType screen) const;
    void OpenShop() const { Open(ViewType::ShopScreen); }
    void OpenShopWithDiamondTab(const ShopNeed& need = {}) const { openShopWith(ViewType::ShopDiamandsTab, need); }
    void OpenShopWithPowerUpsTab(const ShopNeed& need = {}) const { openShopWith(ViewType::ShopInventoryTab, need); }
    void OpenShopWithPremiumTab() const { openShopWith(ViewType::ShopPremiumTab); }
    void OpenShopWithDailyBonusCardsTab() const { openShopWith(ViewType::ShopDailyBonusTab); }
    void OpenSettings() const { Open(ViewType::SettingsScreen); }
    void OpenAccount() const;  // Back leads to the screen before it
    void OpenMilitaryScreen() const { OpenMilitaryWith(ViewType::MilitaryMainView); }
    void OpenLeagueScreen() const { OpenMilitaryWith(ViewType::MilitaryLeagueView); }
    void OpenMilitaryWith(ViewType tab) const;
    void OpenMilitaryTab(ViewType tab) const;

private:
    void openShopWith(ViewType tab, const ShopNeed& need = {}) const;

    const ViewService& _views;
    ShopNeed& _need;
};
