#include <gmock/gmock.h>

#include "economy/blueprints.hpp"
#include "economy/production.hpp"
#include "economy/time_warps.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/core/application.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/setup.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/power_ups.hpp"
#include "shop/setup.hpp"
#include "test_town.hpp"
#include "toolkit/notifications/requests.hpp"
#include "town_view/buildings.hpp"
#include "town_view/panels/upgrade.hpp"

using testing::ElementsAre, testing::IsEmpty;
using enum ProducerType;

namespace {

// The first town with its header and the panels of its producers.
class TownInterface : public testing::Test, public TestTown {
protected:
    static constexpr int Dip = 9, Slide = 20;  // frames that the animations of a button and of a panel take

    TownInterface() {
        shop::Register(Design);
        AddDesign(R"({ "name": "Hud", "Canvas": {}, "children": [
            { "use": "TownHeader" }, { "use": "TownPanel" }, { "use": "LotPanel" }, { "use": "BuiltPanel" } ] })",
                  "interface");
        Seen<engine::Sprites>().Load("design/sprites");
        Enter();
        _hud = &World.Make("Hud", *Visit, [](engine::Container& context) {
            BindAll<PopupQueue, PopupHandler, CommonPopups, TimeFormattingService, BuyProducerUpgradeService,
                    NotEnoughDiamondsSignal>(context);
        });
        Frames(2);
    }

    engine::Node& At(const std::string& part, const std::string& name) { return *_hud->Find(part)->Find(name); }
    std::string Text(const std::string& part, const std::string& name) {
        return At(part, name).Get<engine::Label>()->Text;
    }
    bool IsShown(const std::string& part, const std::string& name) {
        return At(part, name).Get<engine::ShowHide>()->IsVisible();
    }
    std::vector<std::string> Panels() {
        std::vector<std::string> shown;
        for (const auto* panel : _hud->GetAll<TownSelectedObjectDetailsViewModel>())
            if (panel->IsDisplayed()) shown.push_back(panel->Owner().Name);
        return shown;
    }

    void Select(ProducerType type, int frames = Slide) {
        Seen<ObjectSelectionService>().Select(Seen<BuildingViewModelHandler>().GetViewModelForLocationID(type),
                                              First.ObjectSelectionData);
        Frames(frames);
    }
    void Tap(const std::string& part, const std::string& name, int frames = Dip) {
        Seen<engine::Input>().MoveMouse(At(part, name).Position());
        for (const bool isDown : {true, false}) {
            Seen<engine::Input>().SetButton(engine::MouseButton::Left, isDown);
            Frames(1);
        }
        Frames(frames);
    }

    void Give(SoftCurrency currency, double amount) { Get<SoftCurrencyService>().AddCurrency(First, currency, amount); }
    void SetMoney(double money) {
        Get<SoftCurrencyService>().RequestCurrency(First, SoftCurrency::Money, First.Currencies.Money);
        Give(SoftCurrency::Money, money);
    }
    double Price(ProducerType type, int from, int levels = 1) {
        return Get<ProducerUpgradeService>().CostsOf({&Producer(type), from, levels});
    }
    int Level(ProducerType type) { return Producer(type).OutputLevel; }
    void Require(ProducerType type, int level, ProducerLevelRequirements requirements) {
        auto& variant = Rules.Numbers.producerConfigs._configTypeToConfig[Producer(type).ProducerConfigType];
        variant._producerLevelRequirements[level] = std::move(requirements);
        Get<ProducerUpgradeService>().Refresh(First);
    }
    void StopProduction() { Get<MessagingService>().Broadcast(TownEvents::TownUnloading, First); }

    engine::Node* _hud = nullptr;
};

TEST_F(TownInterface, TheOldPanelLeavesAtOnceAndTheNewOneComesAFrameLater) {
    Frames(170);
    EXPECT_THAT(Panels(), IsEmpty());
    Frames(15);
    EXPECT_THAT(Panels(), ElementsAre("TownPanel")) << "three seconds after the arrival";

    Select(Farm, 0);
    EXPECT_THAT(Panels(), IsEmpty());
    Frames(1);
    EXPECT_THAT(Panels(), ElementsAre("LotPanel"));

    Buy(Farm, 5);
    EXPECT_THAT(Panels(), IsEmpty());
    Frames(1);
    EXPECT_THAT(Panels(), ElementsAre("BuiltPanel")) << "also if it is built with several levels";

    Select(Mill);
    Buy(Farm, 1);
    Frames(1);
    EXPECT_THAT(Panels(), ElementsAre("LotPanel")) << "the farm is no longer watched";
}

TEST_F(TownInterface, ItsNumbersFollowTheLanguage) {
    StopProduction();
    Buy(Farm, 100);
    SetMoney(1.5e6);
    Select(Farm);
    const std::string point = std::exchange(CurrencyFormattingService::Point, ",");
    Seen<Localizer>().OnLocalizerReady();
    EXPECT_EQ(Text("TownHeader", "MoneyStock"), "1,50M");
    EXPECT_EQ(Text("BuiltPanel", "Costs"), PriceText(Price(Farm, 100)));
    EXPECT_THAT(Text("BuiltPanel", "Costs"), testing::HasSubstr(","));
    CurrencyFormattingService::Point = point;
}

TEST_F(TownInterface, ATapDipsAtOnceBuysWhenTheDipEndsAndCountsOnce) {
    StopProduction();
    SetMoney(Price(Farm, 0, 12));
    Select(Farm);
    Tap("LotPanel", "Build", 0);
    EXPECT_LT(At("LotPanel", "Build").Motion().Scale.x, 1);
    EXPECT_EQ(Level(Farm), 0);
    Tap("LotPanel", "Build", Dip + Slide);
    EXPECT_EQ(Level(Farm), 1) << "a double tap builds, and no more";

    for (int taps = 0; taps < 10; ++taps) Tap("BuiltPanel", "Upgrade", 0);
    Frames(Dip);
    EXPECT_EQ(Level(Farm), 11);
    EXPECT_EQ(Text("TownHeader", "MoneyStock"), AmountText(Price(Farm, 11)));

    Buy(Mill, 1);
    SetMoney(1e9);
    Tap("BuiltPanel", "Upgrade", 0);
    Select(Mill);
    EXPECT_EQ(Level(Mill), 1) << "that tap was meant for the farm";
}

TEST_F(TownInterface, TheLotsPanelKeepsItsLookWhileItSlidesAway) {
    StopProduction();
    SetMoney(Price(Farm, 0));
    Select(Farm);
    const engine::Label& price = *At("LotPanel", "Costs").Get<engine::Label>();
    const engine::Image& button = *At("LotPanel", "Build").Get<engine::Image>();
    const std::tuple look{price.Text, price.Fill, button.Sprite.Name};
    Tap("LotPanel", "Build", Dip + 2);
    ASSERT_THAT(Panels(), ElementsAre("BuiltPanel"));
    EXPECT_EQ(std::tuple(price.Text, price.Fill, button.Sprite.Name), look);
}

TEST_F(TownInterface, TheRowShowsTheNextTenLevelsAndBeginsAnewForEveryProducer) {
    Buy(Farm, 4);
    Buy(Mill, 1);
    Select(Farm);
    Buy(Farm, 1);
    const auto& output = Get<ProducerOutputCalculationService>();
    const auto& cards = At("BuiltPanel", "Levels").Children();
    ASSERT_EQ(cards.size(), 10u);
    for (int level = 6; const auto& card : cards) {
        const auto text = [&](const char* name) { return card->Find(name)->Get<engine::Label>()->Text; };
        EXPECT_EQ(text("Level"), "Level " + std::to_string(level));
        EXPECT_EQ(text("Costs"), PriceText(Price(Farm, level - 1)));
        EXPECT_EQ(text("Money"), AmountText(output.CalculateMoneyProduction(Producer(Farm), level)));
        EXPECT_EQ(text("Glory"), AmountText(output.CalculateGloryProduction(Producer(Farm), level)));
        ++level;
    }
    EXPECT_EQ(Text("BuiltPanel", "MoneyPerTick"), "10");

    auto& row = *At("BuiltPanel", "LevelRow").Get<engine::ScrollView>();
    row.SetHorizontalPosition(0.5f);
    Select(Mill);
    EXPECT_EQ(row.Position().x, 0);
    EXPECT_EQ(Text("BuiltPanel", "Name"), "Mill");
    EXPECT_EQ(Text("BuiltPanel", "Level"), "Level 2");
}

TEST_F(TownInterface, MissingProducersComeBeforeMoneyAndLeadToTheirLots) {
    Require(Bakery, 1, {{Farm, 1}, {Fisher, 3}, {Mill, 2}});
    Buy(Farm, 1);
    SetMoney(1e9);
    Select(Bakery);
    const auto& tiles = At("LotPanel", "Requirements").Children();
    ASSERT_EQ(tiles.size(), 2u) << "this town has no fisher";
    EXPECT_TRUE(tiles[0]->Find("Done")->IsActive());
    EXPECT_FALSE(tiles[1]->Find("Done")->IsActive());
    EXPECT_FALSE(Seen<ScreenPositionsRepository>().HasKey("ProducerBuildRequirement1"));
    EXPECT_TRUE(Seen<ScreenPositionsRepository>().HasKey("ProducerBuildRequirement2"));

    Tap("LotPanel", "Build", 120);
    EXPECT_EQ(Level(Bakery), 0);
    EXPECT_TRUE(IsShown("LotPanel", "Note"));
    EXPECT_EQ(Text("Note", "Text"), "Mill must reach level 2");
    Tap("LotPanel", "Build", 65);
    EXPECT_FALSE(IsShown("LotPanel", "Note")) << "a second tap does not make it stay";

    Buy(Mill, 2);
    EXPECT_TRUE(tiles[1]->Find("Done")->IsActive());
    EXPECT_TRUE(At("LotPanel", "Build").Get<engine::Button>()->IsInteractable());

    Tap("LotPanel", "RequirementTile(Clone)", Dip + Slide);
    EXPECT_THAT(Panels(), ElementsAre("BuiltPanel"));
    EXPECT_EQ(Text("BuiltPanel", "Name"), "Farm");
}

TEST_F(TownInterface, TheUpgradeIsGreyWhileTheAdvisorLeadsToSomethingElse) {
    StopProduction();
    Buy(Farm, 1);
    SetMoney(Price(Farm, 1));
    Select(Farm);
    const engine::Button& upgrade = *At("BuiltPanel", "Upgrade").Get<engine::Button>();
    for (const bool isBlocked : {true, false}) {
        if (isBlocked) Seen<BlockableService>().BlockAllBut({});
        else Seen<BlockableService>().UnblockEverything();
        Frames(2);
        EXPECT_EQ(upgrade.CanBeUsed(), !isBlocked);
        Tap("BuiltPanel", "Upgrade");
        EXPECT_EQ(Level(Farm), isBlocked ? 1 : 2);
    }
}

TEST_F(TownInterface, MissingMoneyBringsAnOfferThatSellsOneLevelAtItsPrice) {
    StopProduction();
    Buy(Farm, 2);
    SetMoney(0);
    Get<HardCurrencyService>().AddHardCurrency(50);
    Select(Farm);
    const engine::Label& price = *At("Upgrade", "Costs").Get<engine::Label>();
    const auto tooDear = price.Fill;
    const std::string& frame = At("BuiltPanel", "Upgrade").Get<engine::Image>()->Sprite.Name;

    Tap("BuiltPanel", "Upgrade", Dip + Slide);
    ASSERT_TRUE(IsShown("BuiltPanel", "Offer"));
    Tap("TownHeader", "Diamonds", Dip + Slide);
    EXPECT_FALSE(IsShown("BuiltPanel", "Offer")) << "a press outside closes it";

    Tap("BuiltPanel", "Upgrade", Dip + Slide);
    const int diamonds = std::stoi(At("BuiltPanel", "Skip").Find("Number")->Get<engine::Label>()->Text);
    Frames(60);  // the offer ignores early taps
    Tap("BuiltPanel", "Skip", 0);
    Tap("BuiltPanel", "Skip");
    EXPECT_EQ(Level(Farm), 3);
    EXPECT_EQ(Text("TownHeader", "DiamondStock"), std::to_string(50 - diamonds));
    EXPECT_FALSE(IsShown("BuiltPanel", "Offer"));

    Tap("BuiltPanel", "Upgrade");
    SetMoney(Price(Farm, 3) - 1);
    Frames(1);
    EXPECT_TRUE(IsShown("BuiltPanel", "Offer"));
    EXPECT_EQ(price.Fill, tooDear);
    EXPECT_EQ(frame, "frames/button_sand");
    Give(SoftCurrency::Money, 1);
    Frames(1);
    EXPECT_FALSE(IsShown("BuiltPanel", "Offer"));
    EXPECT_NE(price.Fill, tooDear);
    EXPECT_EQ(frame, "frames/button_green");
}

TEST_F(TownInterface, ATownWithoutIncomeIsToldSoAndSoldNothing) {
    SetMoney(0);
    Select(Farm);
    Tap("LotPanel", "Build");
    EXPECT_EQ(Text("LotPanel", "Wait"), "Nothing earns Money yet");
    EXPECT_FALSE(At("LotPanel", "Skip").Get<engine::Button>()->IsInteractable());
}

TEST_F(TownInterface, TheGloryBarFillsEmptiesAndGrowsAfterALevelUp) {
    const float& fill = At("GloryBar", "Fill").Get<engine::Image>()->Fill;
    const auto needed = [&](int level) { return Rules.TownLayoutGloryToLevel(First, level); };
    Give(SoftCurrency::Glory, needed(0) / 2);
    Frames(9);
    EXPECT_NEAR(fill, 0.125, 0.03) << "it sets off slowly";
    Frames(10);
    EXPECT_FLOAT_EQ(fill, 0.5);

    Give(SoftCurrency::Glory, needed(0) / 2 + needed(1) + needed(2));
    EXPECT_EQ(Text("TownHeader", "TownLevel"), "3");
    EXPECT_EQ(At("TownHeader", "Celebration").Children().size(), 1u);
    Frames(180);
    EXPECT_EQ(fill, 1);
    EXPECT_THAT(At("TownHeader", "Celebration").Children(), IsEmpty());

    for (int producers = 0; producers < 2; ++producers) Give(SoftCurrency::Glory, needed(3) / 8);
    Frames(21);
    EXPECT_LT(fill, 0.05);
    Frames(20);
    EXPECT_FLOAT_EQ(fill, 0.25);

    Get<TownService>().Reset(First);
    Frames(20);
    EXPECT_EQ(fill, 0);
    EXPECT_EQ(Text("TownHeader", "GloryStock"), "0 / " + AmountText(needed(0)));
    EXPECT_THAT(At("TownHeader", "Celebration").Children(), IsEmpty());
}

TEST_F(TownInterface, OnlyAShownProducerSendsIconsAndNothingOutlivesTheVisit) {
    auto& icons = Seen<UIParticleService>();
    const auto targets = [&] {
        std::vector<std::string> keys;
        while (const auto flight = icons.PopAnimationData(UIParticleType::WorldParticle))
            keys.push_back(flight->EndPosition);
        return keys;
    };
    const int tick = int(Rules.ProductionTickInSeconds() * 60);
    Buy(Farm, 1);
    Select(Farm);
    targets();
    Frames(tick);
    EXPECT_THAT(targets(), ElementsAre("TownMoneyAmountIcon", "TownGloryIcon"));
    EXPECT_EQ(At("LabourBar", "Fill").Get<engine::Image>()->Fill, Get<TickData>().Progress);
    Select(Mill, tick);
    EXPECT_THAT(targets(), IsEmpty());

    Leave();
    EXPECT_FALSE(Seen<ScreenPositionsRepository>().HasKey("TownMoneyAmountIcon"));
    EXPECT_THROW(Seen<UIActionsRepository>().GetAction(UIActionKey::TownMoneyAmountIconAnimation), std::out_of_range);
    EXPECT_TRUE(Producer(Farm).OnTickFinished.IsEmpty());
}

TEST_F(TownInterface, LevelsGainedBehindASpeechAreCelebratedAfterItWithAllTheirPay) {
    engine::Node& speech = _hud->AddChild("Speech");
    speech.Add<AdvisorSpeechSignaler>();
    const double diamonds = Kingdom.HardCurrencyStock, bricks = Kingdom.TownBuildCurrencyAmount;
    for (const int level : {0, 1}) {
        Give(SoftCurrency::Glory, Get<ConfigService>().TownLayoutGloryToLevel(First, level));
        Frames(240);
        EXPECT_FALSE(IsShown("Celebration", "LevelUpEffect(Clone)"));
    }
    speech.Destroy();
    Frames(30);
    EXPECT_TRUE(IsShown("Celebration", "LevelUpEffect(Clone)"));
    EXPECT_EQ(Text("Celebration", "DiamondsPaid"), '+' + AmountText(Kingdom.HardCurrencyStock - diamonds));
    EXPECT_EQ(Text("Celebration", "MaterialPaid"), '+' + AmountText(Kingdom.TownBuildCurrencyAmount - bricks));
}

TEST_F(TownInterface, ShowsItsOwnNotificationsSevenAtMostAndOnAWideScreenFour) {
    AddDesign(R"([ { "name": "Notices", "Canvas": {}, "children": [ { "name": "Tabs", "use": "NotificationColumn",
        "TownViewNotificationContainerViewModel": { "_notificationTypesAllowed": ["LevelUp", "BossTown"] } } ] } ])",
              "notices");
    NotificationsData requests;
    engine::Node& column = *engine::Template<engine::Node>{"Notices"}.Create(*_hud, requests).Find("Tabs");
    const auto reachable = [&] {
        Frames(70);
        return std::ranges::count_if(column.Children(), [&](const auto& tab) {
            const auto hits = Seen<engine::Interface>().Under(tab->Find("Icon")->Position());
            return !hits.empty() && hits.front().Where->IsWithin(*tab);
        });
    };
    using enum NotificationType;
    requests.Request({LevelUp, {"Notification"}, Kingdom.GetTownDatas().back()});
    requests.Request({BossTown, {"Notification"}, &First, BossTownType::GrasSettingBoss});
    EXPECT_EQ(reachable(), 0);

    for (int i = 0; i < 9; ++i)
        requests.AddDisplayRequestedNotification(
            std::make_shared<NotificationData>(NotificationData{LevelUp, {"Notification"}, &First}));
    EXPECT_EQ(reachable(), 7);
    Seen<engine::Screen>().Size = {1280, 720};
    Seen<engine::Screen>().OnResized();
    EXPECT_EQ(reachable(), 4);
    column.Parent()->DestroyNow();
}

TEST_F(TownInterface, TheTownHallsButtonComesWithTheHallAndSelectsIt) {
    Frames(180 + Slide);
    EXPECT_FALSE(At("TownPanel", "TownHallButton").IsActive());
    Get<TownLevelService>().SetLevel(First, 10);
    Frames(1);
    Tap("TownPanel", "TownHallButton");
    EXPECT_EQ(First.ObjectSelectionData.SelectedObjectSelectableID, "TownHall");
    EXPECT_THAT(Panels(), IsEmpty());
}

}
