#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/asset_name.hpp"

namespace engine {
class Sprite;
}

struct PortraitData {
    std::string Id;  // stored on the server: never rename one
    engine::AssetName<engine::Sprite> Sprite;
    bool AutomaticallyUnlocked = true;  // the other portraits are unlocked by rewards
    DESCRIBE(PortraitData, (Id, Sprite, AutomaticallyUnlocked))
};

// The pictures among which players choose their portrait.
class PortraitDatabase : public engine::Asset {
public:
    std::vector<PortraitData> Portraits;

    std::vector<PortraitData> GetDataOf(const std::vector<std::string>& ids) const {  // in the order of the database
        std::vector<PortraitData> found = Portraits;
        std::erase_if(found, [&](const PortraitData& each) { return std::ranges::count(ids, each.Id) == 0; });
        return found;
    }

    DESCRIBE(PortraitDatabase, (Portraits))
};
