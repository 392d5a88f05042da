#pragma once
#include "foundation/repository.hpp"
#include "kingdom_data.hpp"
#include "shell/kingdom.hpp"

// Loads and saves the kingdom and its parts, each kind of part under its own key. If one of them cannot be read, none
// is saved, so that an incomplete kingdom never replaces the stored one.
class KingdomDataRepository : public GenericDataRepository<KingdomData, SaveKey::KingdomData>, public IKingdom {
public:
    using GenericDataRepository::GenericDataRepository;

    RegionData* FindRegion(int region) override;
    TownData* FindTown(int region, const std::string& locationID) override;
    TownData* FindTownShownIn(const std::string& scene) override;
    GameStarts& Starts() override;

private:
    void LoadDataSpecific() override;
    void SaveDataSpecific() override;
};
