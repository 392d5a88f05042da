#pragma once
#include "phase_views.hpp"

namespace SFL::Clashes {

// An end view without a list of rewards: the logo, and then a button that leaves with the chest.
class LogoGameOverView : public GameOverView {
public:
    void Logo(bool won) override { (won ? _wonLogo : _lostLogo)->SetActive(true); }
    void Play(const FightReward& reward, bool) override {
        _chestId = reward.RewardId;
        _button->SetActive(true);
    }
    void Continue() { AnimationFinished.Notify(typeid(GameOverView), {_chestId}); }

private:
    engine::Ref<engine::Node> _wonLogo, _lostLogo, _button;
    std::string _chestId;
    DESCRIBE(LogoGameOverView, (_wonLogo, _lostLogo, _button, Continue))
};

}
