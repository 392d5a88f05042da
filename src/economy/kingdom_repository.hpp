#pragma once
#include "foundation/repository.hpp"
#include "kingdom_data.hpp"
#include "shell/kingdom.hpp"

// Loads and saves the kingdom with all its parts, each kind of them under its own key. They are saved together or, if
// one could not be read, not at all: half a kingdom never replaces the stored one.
class KingdomDataRepository : public GenericDataRepository<KingdomData, SaveKey::KingdomData>, public IKingdom {
public:
    using GenericDataRepository::GenericDataRepository;

    RegionData* FindRegion(int region) override;
    TownData* FindTown(int region, const std::string& locationID) override;
    GameStarts& Starts() override;

private:
    void LoadDataSpecific() override;
    void SaveDataSpecific() override;
};
