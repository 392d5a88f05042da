#include "league_data_handler.hpp"

#include "league_service.hpp"

namespace SFL::League {

void LeagueDataHandler::Construct(LeagueService& leagues, ViewService& views) {
    _leagues = &leagues;
    _views = &views;
}

void LeagueDataHandler::OnStart() {
    ViewStack& tabs = _views->GetStack(ViewStackType::MilitaryViewStack);
    onTabChanged(tabs.GetActiveViewType());
    Keep(tabs.OnChange.Subscribe({this, &LeagueDataHandler::onTabChanged}));
    _leagues->UpdateLeagueData();
    _wasInitialized = true;
}

void LeagueDataHandler::OnEnabled() {
    using enum ViewType;
    const bool isSkipped = _currentViewType == MilitaryInventoryView || _currentViewType == MilitaryLeagueView ||
                           _currentViewType == MilitaryTroopView;
    if (_wasInitialized && !isSkipped) _leagues->UpdateLeagueData();
}

void LeagueDataHandler::onTabChanged(ViewType tab) {
    if (tab != ViewType::Undefined) _currentViewType = tab;
}

}
