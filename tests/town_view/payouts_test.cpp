#include <gmock/gmock.h>

#include "backend/save/data_save_handler.hpp"
#include "economy/production.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "shell/application_settings.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/setup.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/power_ups.hpp"
#include "shop/setup.hpp"
#include "test_town.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/requests.hpp"
#include "town_view/payouts/ads.hpp"
#include "town_view/payouts/bonus_buttons.hpp"
#include "town_view/payouts/helpers.hpp"
#include "town_view/payouts/setup.hpp"
#include "town_view/payouts/time_warp.hpp"

using testing::ElementsAre, testing::IsEmpty;
using enum ProducerType;

namespace {

struct ScriptedAds : engine::RewardedAds {
    void Connect(const std::string&) override {}
    bool IsReady(const std::string&) const override { return !Running; }
    void Show(const std::string&, engine::Callback<engine::AdResult> whenDone) override { Running = whenDone; }
    void End(engine::AdResult result) {
        (*Running)(result);
        Running.reset();
    }

    std::optional<engine::Callback<engine::AdResult>> Running;
};

// The first town with its header, the two helpers and their popups. There are no ticks, 100 diamonds and no Money.
class Offers : public TestTown {
public:
    Offers() {
        shop::Register(Design);
        AddDesign(R"({ "name": "Hud", "Canvas": {}, "ScreenCenterPositionSetter": {}, "children": [
            { "use": "TownHeader" }, { "use": "OfflineEarnings" }, { "use": "OneTimeUIAnimations" },
            { "use": "ForemanRow" }, { "use": "MasterBuilderRow" }, { "name": "Popups", "PopupLayer": {} },
            { "NotificationContainerViewModel": { "_notificationTypesAllowed": ["VideoAdBonus"] } } ] })",
                  "offers");
        Get<SoftCurrencyService>().Reset(First, {});
        Diamonds = 100;
        _hud = &World.Make("Hud", *Device, [this](engine::Container& context) {
            context.Instance(First);
            context.Instance(Settings);
            context.Instance<engine::RewardedAds>(Ads);
            town_view::payouts::Bind(context);
            BindAll<BackActionService, PopupQueue, PopupHandler, CommonPopups, LoadingSceneDataRepository,
                    LoadedScenesDataRepository, TimeWarpProcessService, VIP, PremiumTime, VIPService,
                    PremiumTimeService, ManagerUseDatasRepository, DailyUseService, InventoryDataRepository,
                    InventoryService, PowerUpService, NotEnoughDiamondsSignal, NotificationsData>(context);
        });
        _hud->Context().Instance(*_hud->GetActive<OneTimeUIAnimations>());
        Service<AdTimingService>().VideoAdsPermited = true;
        Frames(2);
    }

    template <class T> T& Service() { return _hud->Context().Get<T>(); }
    engine::Node& Popup() { return *_hud->Find("Popups")->Children().back(); }
    std::size_t Popups() { return _hud->Find("Popups")->Children().size(); }
    std::string Text(const std::string& name) { return Popup().Find(name)->Get<engine::Label>()->Text; }
    double Money() const { return First.Currencies.Money; }

    // Raises the event directly, even if the button would ignore a tap at the moment.
    void Click(const std::string& name) { Popup().Find(name)->Get<engine::Button>()->OnClick(); }
    void Call(const std::string& row) {
        _hud->Find(row)->Get<ManagerButton>()->Call();
        Play(1);
    }
    float TabsPlaceAfter(double seconds) {
        Play(seconds);
        return _hud->Find("Way")->Get<engine::Rect>()->AnchoredPosition().x;
    }
    void PressBack() { Service<BackActionService>().PerformBackAction(); }

    void Return(double seconds, double money) {
        First.OfflineTimeEarnings.Seconds += seconds;
        First.OfflineTimeEarnings.Money += money;
        Get<OfflineTimeService>().OnOfflineTimeChange(First);
        Play(1);
    }
    void Watch(engine::AdResult result = engine::AdResult::Finished) {
        Click("Watch");
        Ads.End(result);
    }
    void Warp(double money) {
        const TimeWarp warp{.Seconds = 3600, .Total = {money, 0}, .Shares = {{&First, {money, 0}}}};
        Service<InventoryService>().AddItems(InventoryItemType::TownTimeWarp, 2);
        Service<PopupHandler>().Show(engine::Template<TimeWarpPopup>{"TownTimeWarpPopup"}, TimeWarp(warp));
        Play(1);
        engine::Button& use = *Popup().Find("Use")->Get<engine::Button>();
        use.OnClick();
        use.OnClick();
        Play(3);
    }

    ApplicationSettings Settings;
    ScriptedAds Ads;
    Observable<double>& Diamonds = Kingdom.HardCurrencyStock;

private:
    engine::Node* _hud = nullptr;
};

}

TEST(ComingBack, AShortAbsenceIsPaidQuietlyAndALongOneByThePopup) {
    for (const auto& [seconds, money, popups, paid] :
         {std::tuple{30, 100, 0u, 100}, {300, 100, 0u, 100}, {301, 100, 1u, 0}, {3600, 0, 0u, 0}}) {
        SCOPED_TRACE(seconds);
        Offers game;
        game.Return(seconds, money);
        game.Return(0, 0);  // triggers a second check
        EXPECT_EQ(game.Money(), 0);
        game.Play(1.5);
        EXPECT_EQ(game.Popups(), popups);
        EXPECT_EQ(game.Money(), paid);
        EXPECT_EQ(game.First.OfflineTimeEarnings.Seconds, popups ? seconds : 0);
    }
}

TEST(ComingBack, AQuietPayoutDoesNotEmptyThePopupThatHasOpenedMeanwhile) {
    Offers game;
    game.Settings.UseAds = false;
    game.Return(30, 100);
    game.Return(3600, 900);
    game.Play(3);
    game.Return(60, 50);
    EXPECT_EQ(game.Text("MoneyGain"), "1050");

    game.Click("Buy");
    game.Play(1);
    EXPECT_EQ(game.Text("MoneyGain"), "2100");
    game.Click("Collect");
    EXPECT_EQ(game.Money(), 2100);
    EXPECT_EQ(*game.Diamonds, 90);
}

TEST(ComingBack, TheBonusIsAGiftOfPremiumTimeOrTakesAFilmThatHasRun) {
    Offers game;
    game.Return(3600, 100);
    const auto offered = [&] {
        game.Frames(1);
        std::vector<std::string> names;
        for (const auto& button : game.Popup().Find("Bonus")->Children())
            if (button->IsActive()) names.push_back(button->Name);
        return names;
    };
    game.Watch(engine::AdResult::Failed);
    EXPECT_THAT(offered(), ElementsAre("Watch"));
    game.Settings.UseAds = false;
    EXPECT_THAT(offered(), ElementsAre("Buy"));
    game.Service<PremiumTimeService>().GrantBonus(3600);
    EXPECT_THAT(offered(), ElementsAre("Premium"));
    game.Click("Premium");
    EXPECT_THAT(offered(), IsEmpty());
    game.PressBack();
    EXPECT_EQ(game.Money(), 200);
    EXPECT_EQ(*game.Diamonds, 100);
}

TEST(APayout, IsMadeOnceHoweverItsPopupEnds) {
    using Deed = void (*)(Offers&);
    const Deed plain = [](Offers& game) { game.Return(3600, 100); };
    const Deed doubled = [](Offers& game) {
        game.Return(3600, 50);
        game.Watch();
    };
    const Deed warped = [](Offers& game) { game.Warp(100); };

    const Deed collect = [](Offers& game) {
        game.Click("Collect");
        game.Click("Collect");
    };
    const Deed back = [](Offers& game) {
        game.PressBack();
        game.Click("Collect");
    };
    const Deed close = [](Offers& game) {
        game.Click("Close");
        game.Click("Collect");
    };
    const Deed save = [](Offers& game) { game.Get<DataSaveHandler>().Save(DataSaveHandler::Shown::No); };
    const Deed leave = [](Offers& game) {
        game.Get<MessagingService>().Broadcast(TownEvents::TownUnloading, game.First);
    };
    const Deed destroy = [](Offers& game) { game.Popup().Destroy(); };

    const struct {
        Deed Open, End;
        double Paid, Stored;
        std::size_t Popups;
    } cases[] = {{plain, collect, 100, 0, 0}, {plain, back, 100, 0, 0},      {plain, leave, 0, 100, 0},
                 {plain, save, 0, 100, 1},    {doubled, collect, 100, 0, 0}, {doubled, leave, 100, 0, 0},
                 {doubled, save, 100, 0, 1},  {doubled, destroy, 100, 0, 0}, {warped, collect, 100, 0, 0},
                 {warped, back, 100, 0, 0},   {warped, close, 100, 0, 0},    {warped, save, 100, 0, 1},
                 {warped, destroy, 100, 0, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Offers game;
        each.Open(game);
        EXPECT_EQ(game.Money(), 0);
        each.End(game);
        game.Play(5);
        EXPECT_EQ(game.Money(), each.Paid);
        EXPECT_EQ(game.First.OfflineTimeEarnings.Money, each.Stored);
        ASSERT_EQ(game.Popups(), each.Popups);
        if (each.Popups == 0) continue;
        collect(game);
        EXPECT_EQ(game.Money(), 100);
    }
}

TEST(APayout, ThatWasMadeForASaveLeavesLaterEarningsToTheNextPopup) {
    Offers game;
    game.Return(3600, 50);
    game.Watch();
    game.Get<DataSaveHandler>().Save(DataSaveHandler::Shown::No);
    game.Return(3600, 7);
    EXPECT_EQ(game.Text("MoneyGain"), "100");
    game.Click("Collect");
    game.Play(2);
    EXPECT_EQ(game.Text("MoneyGain"), "7");
    game.Click("Collect");
    EXPECT_EQ(game.Money(), 107);
}

TEST(ATimeWarp, PaysItsTownsAndSendsIconsOnlyWhereThereIsAHeaderToCatchThem) {
    for (const auto& [isRegion, hasHeader] : {std::pair{false, true}, {true, true}, {false, false}}) {
        SCOPED_TRACE(testing::Message() << isRegion << hasHeader);
        const LogCapture log;
        Offers game;
        TownData& other = game.Build("GrasSettingTown2");
        ProducerData& producer = *other.GetProducerDatas().front();
        game.Get<SoftCurrencyService>().AddCurrency(other, SoftCurrency::Money, producer.CurrentProducerCosts);
        ASSERT_TRUE(game.Get<ProducerUpgradeService>().MultipleOutputUpgradesForProducer(producer, 1));
        game.Buy(Farm, 1);
        const double othersMoney = other.Currencies.Money;
        game.Diamonds = 10000;

        if (isRegion) game.Service<TimeWarpProcessService>().Offer(*game.First.DataParent);
        else game.Service<TimeWarpProcessService>().Offer(game.First);
        game.Play(1);
        game.Click("Buy");
        game.Service<LoadedScenesDataRepository>().Data().CurrentTown = &game.First;
        game.Play(3);
        if (!hasHeader) game.Device->Find("TownHeader")->Destroy();
        game.Play(1);
        if (isRegion) {
            EXPECT_TRUE(game.Popup().Find("Share")->IsActive()) << "what the open town gets of it";
        }
        game.Click("Collect");
        bool hasFlown = false;
        while (const auto icons = game.Seen<UIParticleService>().PopAnimationData(UIParticleType::WorldParticle))
            hasFlown |= icons->Template->StartPosition == ScreenPositionKey::PopupMoneyIcon;
        EXPECT_GT(game.Money(), 0);
        EXPECT_EQ(other.Currencies.Money > othersMoney, isRegion);
        EXPECT_EQ(hasFlown, !isRegion && hasHeader);
        EXPECT_EQ(log.Text().find("error: "), std::string::npos) << log.Text();
    }
}

TEST(ALevelUpBonus, SendsAnIconForEachOfItsGains) {
    Offers game;
    auto& layouts = game.Rules.Numbers.townConfigs._configTypeToConfig;
    layouts[TownLayoutType::GrasTown0].layout.keyFindChanceFromBonus = 1;
    game.Seen<ScreenPositionsRepository>().AddPosition("SideMenuButton", {40, 900});
    game.Get<TownLevelService>().SetLevel(game.First, 12);
    game.Play(5);
    game.Service<PopupHandler>().Show(engine::Template<PopupViewModel>{"LevelUpPopup"}, game.First);
    game.Play(1);
    auto& icons = game.Seen<UIParticleService>();
    while (icons.PopAnimationData(UIParticleType::WorldParticle)) {}
    game.Click("Buy");
    std::vector<std::string> flights;
    while (const auto flight = icons.PopAnimationData(UIParticleType::WorldParticle))
        flights.push_back(flight->Template->ParticleMaterial.Name);
    EXPECT_THAT(flights, ElementsAre("icons/money", "icons/experience", "icons/key"));
}

TEST(TheMasterBuilder, ListsTheMostLevelsFirstAndBuysThemOnceAndOnlyWhenTold) {
    Offers game;
    std::vector<bool> told;
    const auto listening = game.Get<MessagingService>().Subscribe(TownEvents::MaximizeEfficiencySelected,
                                                                  [&](bool isOpen) { told.push_back(isOpen); });
    int submissions = 0;
    const auto submitting =
        game.Get<MessagingService>().Subscribe(GeneralEvents::PopupCollectButtonTaped, [&] { ++submissions; });
    game.Get<SoftCurrencyService>().AddCurrency(game.First, SoftCurrency::Money, 1e5);
    game.Get<MaximizeEfficiencyService>().Hire(game.First);
    const auto show = [&] {
        MaximizeEfficiencyService::SimulationResult plan{
            .BestOption = {{{&game.Producer(Farm), 0, 1}, {&game.Producer(Mill), 0, 3}}}};
        game.Service<PopupHandler>().Show(engine::Template<UseManagerPopup>{"TownMultiBuildPopup"}, std::move(plan));
        game.Play(1);
    };

    show();
    std::vector<std::string> words;
    for (const auto* label : game.Popup().Find("Orders")->GetAll<engine::Label>()) words.push_back(label->Text);
    EXPECT_THAT(words, ElementsAre("Mill", "+ 3 Lvl", "Farm", "+ 1 Lvl"));
    game.PressBack();
    game.Play(1);
    EXPECT_EQ(game.Money(), 1e5);
    EXPECT_THAT(told, ElementsAre(true, false));
    EXPECT_EQ(submissions, 0);

    show();
    game.Click("Use");
    game.Click("Buy");
    EXPECT_EQ(submissions, 1);
    EXPECT_EQ(*game.Producer(Mill).OutputLevel, 3);
    EXPECT_EQ(*game.Service<DailyUseService>().GetUseDataOf(UsageType::Maximize).Uses, 1);
    EXPECT_EQ(*game.Diamonds, 100);
}

TEST(TheBonusTab, ShowsTheNewTimeOfABonusThatIsExtendedInItsLastMinute) {
    Offers game;
    game.Get<ProductionBonus>().Expires = game.Clock.UtcNow() + engine::TimeSpan::FromSeconds(50);
    game.Service<NotificationsData>().Request(
        {.Type = NotificationType::VideoAdBonus, .View = {"VideoAdBonusNotification"}});
    const float out = game.TabsPlaceAfter(6);
    game.Get<ProductionBonusService>().GrantBonus();
    EXPECT_EQ(game.TabsPlaceAfter(2), out);
    EXPECT_GT(game.TabsPlaceAfter(3), out + 100);
}

TEST(AnOffer, ThatCannotBeTakenIsAnsweredAndCostsNothing) {
    Offers game;
    const auto expectAdvice = [&](const std::string& id) {
        EXPECT_EQ(game.Text("Text"), game.Service<Localizer>().Localize(id));
        game.PressBack();
        game.Play(1);
    };
    game.Service<TimeWarpProcessService>().Offer(game.First);
    game.Play(1);
    expectAdvice("advisor.NotEnoughProductionForTimeWarp");

    game.Call("MasterBuilderRow");
    game.Click("Buy");
    game.Click("Buy");
    game.Play(1);
    game.Call("MasterBuilderRow");
    expectAdvice("advisor.NotEnoughMoneyForMultiBuild");

    game.Call("ForemanRow");
    game.Click("Buy");
    EXPECT_FALSE(game.First.WorkerManagerData.Recruited);
    EXPECT_EQ(*game.Diamonds, 40);
}
