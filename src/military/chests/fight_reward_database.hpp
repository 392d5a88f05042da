#pragma once
#include "engine/core/colour.hpp"
#include "engine/ui/sprites.hpp"
#include "shell/texts/localize.hpp"

namespace SFL::Clashes {

// The name, pictures and colours of one kind of chest.
struct FightRewardData {
    std::string Id;
    engine::SpriteName Image, ImageUnlocked, ImageOpen;
    TextId NameId;
    engine::Colour NameColor{1}, BackgroundColor{1};

    DESCRIBE(FightRewardData, (Id, Image, ImageUnlocked, ImageOpen, NameId, NameColor, BackgroundColor))
};

// The FightRewardData of all kinds of chests.
struct FightRewardDatabase : engine::Asset {
    std::vector<FightRewardData> Data;

    // A kind that only a newer game knows looks like the lowest. The result is null if there is no chest: "".
    const FightRewardData* Find(std::string_view id) const {
        if (id.empty()) return nullptr;
        const auto found = std::ranges::find(Data, id, &FightRewardData::Id);
        return found == Data.end() ? &Data.at(0) : &*found;
    }
    engine::SpriteName GetSprite(std::string_view id) const {  // the closed chest; empty if there is none
        const FightRewardData* chest = Find(id);
        return chest ? chest->Image : engine::SpriteName{};
    }

    DESCRIBE(FightRewardDatabase, (Data))
};

}
