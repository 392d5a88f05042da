#include "town_spot.hpp"

#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "region_camera.hpp"
#include "shell/conditions/celebrations.hpp"

void RegionTownViewModel::Construct(KingdomData& kingdom, const RegionTownsService& towns, UIParticleService& particles,
                                    ScreenPositionsRepository& positions, FallenLords& fallen,
                                    Celebrations& celebrations, RegionViewCameraHandler& camera) {
    _townData = kingdom.GetTownDataOfLocation(_locationID);
    if (!_townData) throw std::out_of_range("the map has a spot for " + _locationID + ", which the kingdom lacks");
    _kingdom = &kingdom;
    _regionTownService = &towns;
    _particleService = &particles;
    _positions = &positions;
    _fallenLords = &fallen;
    _celebrations = &celebrations;
    _camera = &camera;
    _positionKey = RegionTownKey(_locationID);
}

RegionName RegionTownViewModel::RegionName() const { return ::RegionName(_townData->DataParent->RegionID); }

void RegionTownViewModel::OnStart() {
    for (const auto& token :
         {_reachableTownBuildingSpace, _unreachableTownBuildingSpace, _townUnderConstruction, _townBuilt, _enemyTown}) {
        token->SetTownData(*_townData);
        token->Hide(true);
    }
    if (_fallenLords->LocationIDs.contains(_locationID)) Start(showFallOfLord());
    else showFittingToken(true);

    const auto follow = [this](const ObservableObject& state) {
        Keep(state.Subscribe([this] { showFittingToken(false); }));
    };
    follow(_townData->EnemyDefeated);
    follow(_townData->TownBuildData.BuildingStarted);
    follow(_townData->TownBuildData.Built);
    for (const TradeRoadData* road : _kingdom->TradeNetwork.GetOutputRoads(_locationID))
        follow(road->EndTown->TownBuildData.Built);
    Keep(_townData->Level.Subscribe({this, &RegionTownViewModel::sendMaterial}));
}

TownTokenViewModel& RegionTownViewModel::fittingToken() const {
    const ::TownData& town = *_townData;
    if (town.IsEnemyTown && !town.EnemyDefeated) return *_enemyTown;
    if (town.IsBuilt()) return *_townBuilt;
    if (town.TownBuildData.BuildingStarted) return *_townUnderConstruction;
    const bool isFirstOfRegion = _locationID == town.DataParent->Template->FirstTownID;
    const bool isReachable = isFirstOfRegion || _regionTownService->HasTownBuildingSpaceBuiltNeighbors(town);
    return isReachable ? *_reachableTownBuildingSpace : *_unreachableTownBuildingSpace;
}

void RegionTownViewModel::showFittingToken(bool immediately) {
    TownTokenViewModel& token = fittingToken();
    if (_currentToken.Get() == &token) return;
    if (_currentToken) _currentToken->Hide(immediately);
    _currentToken = &token;
    token.Show(immediately);
}

engine::Routine RegionTownViewModel::showFallOfLord() {
    constexpr float secondsOfLord = 1.5, secondsOfVictory = 4;
    constexpr float cameraOffset = -2;  // leaves room for the ribbon above the town
    _currentToken = _enemyTown;
    _enemyTown->Show(true);
    engine::Routine turn = _celebrations->WaitForTurn();
    co_await turn;
    _fallenLords->LocationIDs.erase(_locationID);  // a player who left before sees it the next time
    const engine::Subscription celebration = _celebrations->Begin();
    _camera->MoveTo({0, 0, Owner().Position().z + cameraOffset}, secondsOfLord, engine::Ease::SineInOut);
    co_await engine::Seconds(secondsOfLord);
    showFittingToken(false);
    _victory->SetActive(true);
    co_await engine::Seconds(secondsOfVictory);
    _victory->SetActive(false);
}

void RegionTownViewModel::sendMaterial() {
    if (*_townData->Level < 1) return;
    _particleService->Request({.Template = _particles, .Amount = 1, .StartPosition = _positionKey});
}

void RegionTownOfflineTimePopupIcon::OnFrame(float) {
    const bool hasEarnings = _offlineTimeService->ShouldShowPopup(_regionTown->TownData().OfflineTimeEarnings);
    if (_icon->IsSwitchedOn() != hasEarnings) _icon->SetActive(hasEarnings);
}
