#pragma once
// Components that only the scene "Gallery" needs for its samples.
#include "engine/motion/animator.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/motion/tween.hpp"
#include "engine/platform/rewarded_ads.hpp"
#include "engine/platform/store.hpp"
#include "engine/ui/text_input.hpp"
#include "toolkit/effects/flying_icons.hpp"

// A sample counter. Icons fly to it, and when they arrive, the number is increased.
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

// Shows the text from an input field in a speech bubble.
class GalleryTalk : public engine::Component {
public:
    void Say();

private:
    engine::Ref<engine::TextInput> _input;
    engine::Template<engine::Node> _bubble;
    DESCRIBE(GalleryTalk, (_input, _bubble, Say))
};

// Moves repeatedly from one end of the rectangle above it to the other, to show how an ease looks.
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

// Shows all sprites of a folder.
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

// Tests the platform's store and its advertisements, and shows their answers.
class GalleryPlatform : public engine::Component {
public:
    void Construct(engine::Store& store, engine::RewardedAds& ads);
    void Buy() { _store->Buy(_product, "", {this, &GalleryPlatform::onBought}); }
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
