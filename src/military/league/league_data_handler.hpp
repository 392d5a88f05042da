#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace SFL::League {

class LeagueService;

// Fetches the league standing when the military screen appears. The screen is created anew each time.
class LeagueDataHandler : public engine::Component {
public:
    void Construct(LeagueService& leagues) { _leagues = &leagues; }

private:
    void OnStart() override;

    LeagueService* _leagues = nullptr;
    DESCRIBE(LeagueDataHandler, ())
};

}
