#pragma once
#include "shell/views/views.hpp"

namespace SFL::League {

class LeagueService;

// Fetches the standing when the military screen appears, unless the player only comes back to a tab without news.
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
