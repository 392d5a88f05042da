#pragma once
#include <set>

#include "economy/templates.hpp"
#include "toolkit/effects/flying_icons.hpp"
#include "town_token.hpp"

class Celebrations;
class OfflineTimeService;
class RegionTownsService;
class RegionViewCameraHandler;

// The towns whose lord was beaten and whose fall the map has not shown yet.
struct FallenLords {
    std::set<std::string> LocationIDs;
};

// The spot of one town on the map. It has five tokens, and shows the one that fits the state of the town.
class RegionTownViewModel : public engine::Component {
public:
    void Construct(KingdomData& kingdom, const RegionTownsService& towns, UIParticleService& particles,
                   ScreenPositionsRepository& positions, FallenLords& fallen, Celebrations& celebrations,
                   RegionViewCameraHandler& camera);

    ::RegionName RegionName() const;
    const std::string& LocationID() const { return _locationID; }
    ::TownData& TownData() const { return *_townData; }

private:
    void OnStart() override;
    void OnFrame(float) override { _positions->AddPosition(_positionKey, Owner()); }
    TownTokenViewModel& fittingToken() const;
    void showFittingToken(bool immediately);
    engine::Routine showFallOfLord();
    void sendMaterial();

    std::string _locationID;
    engine::Ref<TownTokenViewModel> _unreachableTownBuildingSpace, _reachableTownBuildingSpace, _townUnderConstruction,
        _townBuilt, _enemyTown;
    engine::Ref<const UIParticleAnimationTemplate> _particles;
    engine::Ref<engine::Node> _victory;  // is switched on for some seconds after the town's lord was beaten

    KingdomData* _kingdom = nullptr;
    const RegionTownsService* _regionTownService = nullptr;
    UIParticleService* _particleService = nullptr;
    ScreenPositionsRepository* _positions = nullptr;
    FallenLords* _fallenLords = nullptr;
    Celebrations* _celebrations = nullptr;
    RegionViewCameraHandler* _camera = nullptr;
    ::TownData* _townData = nullptr;
    std::string _positionKey;
    engine::Ref<TownTokenViewModel> _currentToken;
    DESCRIBE(RegionTownViewModel, (_locationID, _unreachableTownBuildingSpace, _reachableTownBuildingSpace,
                                   _townUnderConstruction, _townBuilt, _enemyTown, _particles, _victory))
};

// Shows an icon while the town has offline earnings that a popup will report when the player enters.
class RegionTownOfflineTimePopupIcon : public engine::Component {
public:
    void Construct(const OfflineTimeService& offline) { _offlineTimeService = &offline; }

private:
    void OnFrame(float) override;

    engine::Ref<RegionTownViewModel> _regionTown;
    engine::Ref<engine::Node> _icon;
    const OfflineTimeService* _offlineTimeService = nullptr;
    DESCRIBE(RegionTownOfflineTimePopupIcon, (_regionTown, _icon))
};
