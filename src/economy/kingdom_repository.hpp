#pragma once
#include "foundation/repository.hpp"
#include "kingdom_data.hpp"
#include "shell/kingdom.hpp"

// The kingdom with all its regions and towns. Their records have keys and repositories of their own. If one of these
// cannot be read, the others are loaded and saved all the same.
class KingdomDataRepository : public GenericDataRepository<KingdomData, SaveKey::KingdomData>, public IKingdom {
public:
    KingdomDataRepository(Repositories& all, const RegionTemplateRepository& regions)
        : GenericDataRepository(all), _regions(regions) {}

    KingdomData& Data();
    RegionData* FindRegion(int region) override;
    TownData* FindTown(int region, const std::string& locationID) override;
    TownData* FindTownShownIn(const std::string& scene) override;
    GameStarts& Starts() override;

private:
    void loadOthers(KingdomData& kingdom);

    const RegionTemplateRepository& _regions;
    std::vector<std::shared_ptr<void>> _others;  // the repositories of the regions, towns and their parts
};
