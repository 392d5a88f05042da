#pragma once
#include "shell/views/views.hpp"

namespace SFL::League {

class LeagueService;

// Fetches the league standing when the military screen appears. It does not if the player comes back to the tab with
// troops, chests or leagues.
class LeagueDataHandler : public engine::Component {
public:
    void Construct(LeagueService& leagues, ViewService& views);

private:
    void OnStart() override;
    void OnEnabled() override;
    void onTabChanged(ViewType tab);

    LeagueService* _leagues = nullptr;
    ViewService* _views = nullptr;
    ViewType _currentViewType = ViewType::Undefined;
    bool _wasInitialized = false;
    DESCRIBE(LeagueDataHandler, ())
};

}
