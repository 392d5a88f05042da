#pragma once
// What the samples of the scene "Gallery" do beyond their design data.
#include "engine/motion/animator.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/motion/tween.hpp"
#include "engine/platform/rewarded_ads.hpp"
#include "engine/platform/store.hpp"
#include "engine/ui/text_input.hpp"
#include "toolkit/effects/flying_icons.hpp"

// Play money that flies to its counter, and is counted when it has arrived.
class GalleryPurse : public engine::Component {
public:
    void Earn() { _coins->SpawnParticles(Gain, {this, &GalleryPurse::count}); }

private:
    static constexpr int Gain = 25;
    void OnCreated() override { show(); }
    void count();
    void show() { _number->SetText(std::to_string(_money)); }

    int _money = 8400;
    engine::Ref<UIParticleSpawner> _coins;
    engine::Ref<engine::Label> _number;
    engine::Ref<engine::Timeline> _blink;
    DESCRIBE(GalleryPurse, (_coins, _number, _blink, Earn))
};

// Puts what was written into a bubble.
class GalleryTalk : public engine::Component {
public:
    void Say();

private:
    engine::Ref<engine::TextInput> _input;
    engine::Template<engine::Node> _bubble;
    DESCRIBE(GalleryTalk, (_input, _bubble, Say))
};

// Lets a switch lead an animator through its states.
class GalleryWorkshop : public engine::Component {
public:
    void SetWorking(bool isWorking) { _animator->Set("Working", isWorking); }

private:
    engine::Ref<engine::Animator> _animator;
    DESCRIBE(GalleryWorkshop, (_animator, SetWorking))
};

// Runs from one end of the rectangle above it to the other, again and again, to show an ease.
class GalleryRunner : public engine::Component {
public:
    void Construct(engine::Tweens& tweens) { _tweens = &tweens; }

private:
    void OnEnabled() override { Start(run()); }
    void OnDisabled() override { _way.Kill(); }
    engine::Routine run();
    void moveTo(float share);

    engine::Tweens* _tweens = nullptr;
    engine::Ease _ease = engine::Ease::Linear;
    engine::Tween _way;
    DESCRIBE(GalleryRunner, (_ease))
};

// Shows every sprite of a folder.
class GallerySprites : public engine::Component {
public:
    void Construct(engine::Sprites& sprites) { _sprites = &sprites; }

private:
    void OnCreated() override;

    const engine::Sprites* _sprites = nullptr;
    std::string _folder;
    engine::Template<engine::Image> _icon;
    DESCRIBE(GallerySprites, (_folder, _icon))
};

// Tries the store and the films of the platform out, and tells what they have answered.
class GalleryPlatform : public engine::Component {
public:
    void Construct(engine::Store& store, engine::RewardedAds& ads);
    void Buy() { _store->Buy(_product, {this, &GalleryPlatform::onBought}); }
    void Watch() { _ads->Show("gallery", {this, &GalleryPlatform::onWatched}); }

private:
    void OnStart() override { show("Nothing tried yet"); }
    void onBought(engine::StoreResult result, const engine::StorePurchase& purchase);
    void onWatched(engine::AdResult result);
    void show(const std::string& answer);

    engine::Store* _store = nullptr;
    engine::RewardedAds* _ads = nullptr;
    std::string _product;
    engine::Ref<engine::Label> _answer;
    DESCRIBE(GalleryPlatform, (_product, _answer, Buy, Watch))
};
