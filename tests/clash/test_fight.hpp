#pragma once
#include "battle/battle.hpp"
#include "clash/scene/navigation.hpp"
#include "clash/scene/phase_views.hpp"
#include "engine/core/input.hpp"
#include "engine/ui/interface.hpp"
#include "listening_speaker.hpp"
#include "military/test_military.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

// An end view that only stores what it should show.
struct NotingGameOverView : GameOverView {
    void Logo(bool won) override { Won = won; }
    void Play(const FightReward& reward, bool) override { Reward = reward; }

    std::optional<bool> Won;
    std::optional<FightReward> Reward;
    DESCRIBE(NotingGameOverView, ())
};

// The shipped scene "Fight" at 540 x 960 pixels. Navigation and rewards are replaced by this class. The player's cards
// are dealt in the order of the deck, and the castle has no cards.
class TestFight : public TestMilitary, public IClashNavigationHandler, public IFightRewardService {
public:
    // Without a decoder, which binds an engine::PictureDecoder, there are no pictures.
    explicit TestFight(const KingdomSetting& setting = {}, const engine::Bindings& decoder = {});
    ~TestFight() override;

    void Load();
    void Begin();
    void Unload();

    void Frame();
    void Wait(double seconds);

    glm::vec2 PixelOf(const std::string& name);  // where a node of the interface or of the world is
    void Hover(const std::string& name);
    void Press(const std::string& name) { setButton(name, true); }
    void Release(const std::string& name) { setButton(name, false); }
    void Drag(const std::string& from, const std::string& to);
    void Tap(const std::string& name) { Drag(name, name); }
    void Touch(int finger, engine::Touch::Stage stage, const std::string& name);

    template <class T> T& Seen() { return (Scene ? Scene : Device)->Context().Get<T>(); }
    template <class T> T& On(const std::string& node) { return *Scene->Find(node)->Get<T>(); }
    Battle& Fight() { return Seen<Battle>(); }
    NotingGameOverView& End() { return On<NotingGameOverView>("FightGameOver"); }
    SFL::Clashes::Card CardOf(const std::string& id);
    Unit& Send(const std::string& id, int lane, UnitAllegiance side);
    long Heard(const std::string& sound) const;

    GlobalFightParameters& Parameters = Get<GlobalFightParameters>();
    GlobalFightObserver& Observer = Get<GlobalFightObserver>();
    engine::Ref<engine::Node> Device, Scene;
    ListeningSpeaker* Ear = nullptr;
    double ReportSeconds = 0;
    bool ReportFails = false;
    int WaysBack = 0;

private:
    engine::Routine CreateRewards(bool, bool, std::shared_ptr<FightReward> reward) override;
    void NavigateToDeckCreation() override {}
    void NavigateToFight() override {}
    void NavigateBack() override { ++WaysBack; }

    void setButton(const std::string& name, bool isDown);
    void bindDevice(engine::Container& context);
};
