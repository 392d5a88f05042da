/*
 * Tests how rewards are shown, claimed, sorted and sent flying as particles. Small sample classes
 * fill in what the shop's base classes leave to their heirs, and a design text places them as
 * nodes beside the shipped templates. A test sets the sample's data, calls the base class and lets
 * some time play, then reads labels, nodes, recorded steps or the queue of particles.
 */
#include "engine/core/application.hpp"

#include <gmock/gmock.h>

#include "engine/core/pixels.hpp"
#include "engine/design/register.hpp"
#include "engine/setup.hpp"
#include "journal.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/setup.hpp"
#include "shop/reward_views/reward_displays.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/reward_views/reward_particles.hpp"
#include "shop/screens/shop_elements.hpp"
#include "shop/spare_rewards.hpp"
#include "test_shop.hpp"
#include "toolkit/setup.hpp"

using testing::ElementsAre, testing::IsEmpty;
using enum RewardType;

namespace {

// Records its claim among the steps that a test's listeners add, so one list shows the order of
// them all. Position is described and can therefore be set from the design text.
struct SampleRow : RewardEntry {
    int SortingPosition() const override { return Position; }
    void doClaim() override { Steps.push_back("claim"); }

    int Position = 0;
    std::vector<std::string> Steps;
    DESCRIBE(SampleRow, (Position), RewardEntry)
};

struct SampleList : RewardEntriesList {
    std::vector<engine::Ref<RewardEntry>> Entries() const override { return Rows; }

    std::vector<engine::Ref<RewardEntry>> Rows;
    DESCRIBE(SampleList, (Rows), RewardEntriesList)
};

// Shows whatever a test puts into Reward. The method has the same name as its type, which is why
// the type is written with a leading :: in here.
struct SampleDisplay : RewardsDisplay {
    ::RewardConfig RewardConfig() const override { return Reward; }

    ::RewardConfig Reward;
    DESCRIBE(SampleDisplay, (), RewardsDisplay)
};

struct SamplePlayer : RewardParticleAnimationPlayer {
    RewardConfig getRewardConfig() const override { return Reward; }
    Animation chooseAnimationTemplate(const RewardTemplate& look) const override {
        return look.Type == Missing ? Animation() : RewardParticleAnimationPlayer::chooseAnimationTemplate(look);
    }

    RewardConfig Reward;
    // The kind that is to have no animation; chooseAnimationTemplate then returns an empty one in
    // place of the base class's choice.
    RewardType Missing = Unset;
    DESCRIBE(SamplePlayer, (), RewardParticleAnimationPlayer)
};

class RewardViews : public testing::Test, protected TestShop {
protected:
    RewardViews() {
        // The node types are registered before the design text that names them is added.
        engine::Register(Design);
        shell::views::Register(Design);
        toolkit::Register(Design);
        Design.Register<SampleRow, SampleList, SampleDisplay, SamplePlayer>();
        Design.Load("design/templates");
        // The list names its rows as C, B, A while the nodes stand as A, B, C, and A and C share a
        // position. That lets the sorting test tell the order of the list from the order of the
        // nodes.
        Design.Add(R"({ "name": "Samples", "Canvas": {}, "ScreenCenterPositionSetter": {}, "children": [
            { "name": "Display", "SampleDisplay": {} },
            { "name": "Player", "SamplePlayer": { "_effectCreationTimeGap": 1 } },
            { "name": "List", "SampleList": { "Rows": ["#C", "#B", "#A"] }, "children": [
                { "name": "A", "SampleRow": { "Position": 5 } },
                { "name": "B", "SampleRow": { "Position": 9 } },
                { "name": "C", "SampleRow": { "Position": 5 } } ] } ] })",
                   "samples");
        _samples = &World.Make("Samples", Base, [](engine::Container& context) {
            context.Instance(engine::Screen{.Size = {1080, 1920}, .OnResized = {}});
            context.Single<engine::PictureDecoder>();
            engine::Bind(context);
            context.Get<engine::Sprites>().Load("design/sprites");
            toolkit::Bind(context);
            shell::texts::Bind(context, "design/texts");
            context.Single<TimeFormattingService>();
            context.Asset<RewardTemplates>("RewardTemplates");
            context.Single<RewardLooks>();
        });
        Play(0.25);
    }

    // The node must exist and carry a T, as the result is used without a check.
    template <class T> T& At(const std::string& name) { return *_samples->Find(name)->Get<T>(); }

    engine::Node* _samples = nullptr;
};

}

TEST_F(RewardViews, ShowEachKindWithAnAmountInItsOwnUnit) {
    auto& display = At<SampleDisplay>("Display");
    const auto shown = [&] {
        display.updateRewardDisplays();
        Play(0.25);
        std::vector<std::string> texts;
        for (engine::Label* label : display.Owner().GetAll<engine::Label>()) texts.push_back(label->Text);
        return texts;
    };
    EXPECT_THAT(shown(), IsEmpty());
    // Five rewards give four labels, because an amount of 0 is left out. Premium time is given in
    // seconds, 5400 / 3600 = 1.5 h, whereas the boss town's hours are shown as they are. Diamonds
    // are rounded up, 2.2 to 3.
    display.Reward.rewards = {
        {Gold, 900}, {Experience, 0}, {Key, 2}, {RewardType::PremiumTime, 5400}, {AdditionalBossTownHours, 3}};
    EXPECT_THAT(shown(), ElementsAre("30", "x2", "1.5 h", "3 h"));
    display.Reward.rewards = {{RewardType::Diamonds, 2.2}};
    EXPECT_THAT(shown(), ElementsAre("3"));
}

TEST_F(RewardViews, ShowOneOrTwoProfilePicturesInTheSameDisplay) {
    auto& display = At<SampleDisplay>("Display");
    const auto show = [&](std::vector<std::string> ids) {
        display.Reward.profileImageRewards = std::move(ids);
        display.updateRewardDisplays();
        Play(0.25);
        return engine::Ref(display.Owner().GetActive<ProfileImageRewardDisplay>());
    };
    // Held as a Ref, to compare it with the display found after the next update: a second picture
    // must reuse the same display and just switch on its "Second" node.
    const auto pictures = show({"profil-kreis-21"});
    EXPECT_FALSE(pictures->Owner().Find("Second")->IsActive());
    EXPECT_TRUE(show({"profil-kreis-21", "profil-kreis-22"}) == pictures);
    EXPECT_TRUE(pictures->Owner().Find("Second")->IsActive());
    // An empty first id shows no display, even with a valid second one.
    EXPECT_FALSE(show({"", "profil-kreis-22"}));

    // Listens from here on, so the message can come from the three ids alone.
    const LogCapture log;
    EXPECT_FALSE(show({"profil-kreis-21", "profil-kreis-22", "profil-kreis-21"}));
    EXPECT_THAT(log.Text(), testing::HasSubstr("Giving more than one Profile Image is currently not supported."));
}

TEST(ShopPrefabs, RefuseAPackageWithoutACard) {
    EXPECT_THAT([] { ShopPrefabs().GetShopElementByPackage(PaymentPackage::Unset); },
                testing::ThrowsMessage<std::invalid_argument>(
                    "The PaymentPackage Unset is not handled by GetShopElementByPackage"));
}

TEST_F(RewardViews, ClaimARowOnlyWhileItIsClaimable) {
    auto& row = At<SampleRow>("A");
    row.OnClaimableChange.Add([&] { row.Steps.push_back("change"); });
    row.OnBeforeClaim.Add([&] { row.Steps.push_back("before"); });
    row.OnClaim.Add([&] { row.Steps.push_back("after"); });
    // Leaves no step, as the row is not claimable yet. Of the two SetClaimable(true) calls after
    // it just the first is a change, and the claim itself reports none.
    row.claimReward();
    row.SetClaimable(true);
    row.SetClaimable(true);
    row.claimReward();
    EXPECT_THAT(row.Steps, ElementsAre("change", "before", "claim", "after"));
}

TEST_F(RewardViews, SortRowsAndKeepEqualOnesInTheOrderOfTheList) {
    At<SampleList>("List").updateEntries();
    std::string order;
    for (const auto& row : _samples->Find("List")->Children()) order += row->Name;
    // C and A are both at 5 and keep the order of the list, C first; B follows with 9.
    EXPECT_EQ(order, "CAB");
}

TEST_F(RewardViews, LetOneKindFlyAfterTheOtherOrNoneAtAll) {
    auto& player = At<SamplePlayer>("Player");
    auto& icons = _samples->Context().Get<UIParticleService>();
    int played = 0;
    player.OnPlayed.Add([&] { ++played; });
    // Unset and the empty Gold are passed over and cost no time. The diamonds start at once and
    // the key follows after the gap of one second, so it is missing at 0.75 and there at 1.25.
    // OnPlayed comes once, with the last kind.
    player.Reward.rewards = {{Unset, 4}, {RewardType::Diamonds, 5}, {Gold, 0}, {Key, 2}};

    player.playParticleEffects();
    // Popping takes the entry out of the queue, so the next check would see a second one that came
    // too early.
    EXPECT_EQ(icons.PopAnimationData(UIParticleType::MenuParticle).value().Amount, 5);
    Play(0.75);
    EXPECT_FALSE(icons.PopAnimationData(UIParticleType::MenuParticle));
    EXPECT_EQ(played, 0);
    Play(0.5);
    EXPECT_EQ(icons.PopAnimationData(UIParticleType::MenuParticle).value().Amount, 2);
    EXPECT_EQ(played, 1);

    // If one kind has no animation, none of them flies: the diamonds stay away too, and OnPlayed
    // is not sent.
    player.Missing = Key;
    player.playParticleEffects();
    Play(2);
    EXPECT_FALSE(icons.PopAnimationData(UIParticleType::MenuParticle));
    EXPECT_EQ(played, 1);
}
