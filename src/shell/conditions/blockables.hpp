#pragma once
#include <map>
#include <set>

#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"
#include "foundation/config/kinds.hpp"

namespace engine {
class Reader;
struct Value;
}

class Condition;

BOOST_DEFINE_ENUM_CLASS(GlobalBlockableID, ToggleSideMenuButton, SideMenuAchievmentsMenuButton, BackAction,
                        SideMenuSwipe, SideMenuMilitaryButton, FightLane1, FightLane2, FightLane3, CardHandSlot1,
                        CardHandSlot2, CardHandSlot3, CardHandSlot4, CardHandSlot5, CardToMana, ManaToCard, UnlockChest,
                        OpenChest, BuyUnlockChest, MilitaryFightButton, MilitaryTroopsButton, MilitaryInventoryButton,
                        MilitaryLeagueButton, TroopsCarouselCard, TroopsCarousel, TroopsMandatoryAttackerCard,
                        TroopsAdditionalAttackerCards, TroopsMandatoryDefenderCard, TroopsAdditionalDefenderCards,
                        TroopsBuyCardSlot, TroopsOpenDetailsPopup, TroopsUpgradeSlot)
BOOST_DEFINE_ENUM_CLASS(RegionBlockableID, RegionCameraMove, RegionCameraZoom)
BOOST_DEFINE_ENUM_CLASS(TownBlockableID, TownCameraMove, TownCameraZoom, ProducerSelection, ProducerDeselection,
                        UpgradeProducerOutputLevelButton, UpgradeProducerWorkerLevelButton, TapButton,
                        BuildProducerButton, TownShopButton, WorkerBuildingSelection, WorkerBuildingDeselection,
                        TownHallSelection, TownHallDeselection, GoToTownHallButton, MaximizeEfficiencyButton,
                        DistributeWorkersButton, ActionEventNotification, LevelUpNotification, PowerUpRolloutButton,
                        PowerUpRolloutCloseButton, WorkerBuildingDistributeWorkersButton, FocusRequiredProducer)

// The name of something that a tutorial can block: a button, a gesture, a building. In design data it is one of the
// names above, that of an item, or a combination: { "SelectProducer": "Mill" }, { "TapTown": "SomeTown" }.
struct BlockableID {
    BlockableID() = default;
    BlockableID(std::string name) : Name(std::move(name)) {}
    BlockableID(const char* name) : Name(name) {}
    template <class Enumeration>
        requires std::is_enum_v<Enumeration>
    BlockableID(Enumeration id) : Name(engine::NameOf(id)) {}
    auto operator<=>(const BlockableID&) const = default;

    std::string Name;
};
void Read(engine::Reader& reader, const engine::Value& value, BlockableID& target);

BlockableID SelectProducerID(ProducerType type);
BlockableID DeselectProducerID(ProducerType type);
BlockableID TapTownID(const std::string& locationID);

// Knows what the tutorials block. A block ends with UnblockEverything, with the next block, or by its condition.
class BlockableService {
public:
    using IDs = std::vector<BlockableID>;
    // The ids in _defaultUnblockIDs: the back key, and the gestures for the cameras.
    enum class Defaults { Unblocked, BlockedToo };

    bool IsBlockableIDBlocked(const BlockableID& id);
    // Calls the listener at once, and after every change.
    engine::Subscription Watch(const BlockableID& id, engine::Callback<> listener);
    void SetBlockable(const BlockableID& id, bool isBlocked);

    // Also blocks ids that are first used later.
    void BlockAllBut(const IDs& ids, Defaults defaults = Defaults::Unblocked);
    // For a block that outlives the view that sets it. It is lifted as soon as the condition is fulfilled, whatever is
    // shown then. If that is so already, nothing is blocked.
    void BlockAllButUntil(Condition& isOver, const IDs& ids, Defaults defaults = Defaults::Unblocked);
    void UnblockEverything();

    // These change what the next BlockAllBut leaves unblocked.
    void AddDefaultUnblockID(const IDs& ids);
    void RemoveDefaultUnblockID(const IDs& ids);

private:
    struct Entry {
        bool IsBlocked;
        engine::Event<> OnChanged = {};
    };
    Entry& entryOf(const BlockableID& id);
    bool isBlockedWithAll(const BlockableID& id) const;

    std::map<BlockableID, Entry> _entries;
    std::optional<Defaults> _exclusive;
    engine::Subscription _waitingForEnd;
    std::set<BlockableID> _defaultUnblockIDs{GlobalBlockableID::BackAction, TownBlockableID::TownCameraMove,
                                             TownBlockableID::TownCameraZoom, RegionBlockableID::RegionCameraMove,
                                             RegionBlockableID::RegionCameraZoom};
};
using IBlockableService = BlockableService;
