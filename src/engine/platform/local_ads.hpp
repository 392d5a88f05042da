#pragma once
#include "engine/core/scenes.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "rewarded_ads.hpp"
#include "stand_in.hpp"

namespace engine {

// Stands in for a film: shows how some seconds pass.
class LocalAdScreen : public Component {
public:
    Event<AdResult> OnEnded;

private:
    void OnFrame(float seconds) override;
    void Skip() { OnEnded(AdResult::Skipped); }
    void Collect() { OnEnded(AdResult::Finished); }

    float _seconds = 5;
    float _played = 0;
    Ref<Bar> _progress;
    Ref<Label> _countdown;
    Ref<Button> _collect;
    DESCRIBE(LocalAdScreen, (_seconds, _progress, _countdown, _collect, Skip, Collect))
};

// A desktop has no advertisers. The template "LocalAd" takes the place of a film.
class LocalAds : public RewardedAds, public StandIn {
public:
    explicit LocalAds(World& world) : _world(world) {}

    void Connect(const std::string&) override {}
    bool IsReady(const std::string&) const override { return !_screen; }
    void Show(const std::string& placement, Callback<AdResult> whenDone) override;

private:
    World& _world;
    Ref<LocalAdScreen> _screen;
};

}
