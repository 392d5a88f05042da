#pragma once
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"

class InputHandler;
class KingdomData;
class MessagingService;
struct ObjectSelectionData;
namespace engine {
class Node;
}

// What can be selected, as the save game names it. A worker building adds the name of its node.
// clang-format off
enum class SelectableID {
    Unset, RegionTown, TownHall, WorkerBuilding, Farm, Mill, Bakery, Woodcutter, Sawmill, Mine, Smith, Well, Church,
    Inventor, Tavern, Casino, Fisher, Artist, Bank, Alchemist, Medic, Sheepfarm, Tailor,
    DragonIslandTeaser = 10000, IslandSettingTeaser
};
// clang-format on
BOOST_DESCRIBE_ENUM(SelectableID, Unset, RegionTown, TownHall, WorkerBuilding, Farm, Mill, Bakery, Woodcutter, Sawmill,
                    Mine, Smith, Well, Church, Inventor, Tavern, Casino, Fisher, Artist, Bank, Alchemist, Medic,
                    Sheepfarm, Tailor, DragonIslandTeaser, IslandSettingTeaser)

// Something in the world that the player can select. It is a component on the node of its collider.
class ISelectableObject {
public:
    virtual ~ISelectableObject() = default;

    virtual std::string GetSelectableID() const = 0;
    virtual void OnSelection() = 0;  // after everybody else was told

    virtual bool IsSelectable() const { return true; }
    virtual bool IsDeselectable() const { return true; }  // if not, another one can still take its place
};

// The one way in which the selection of a town or of the map changes.
class ObjectSelectionService {
public:
    enum class Blocks { Obeyed, Ignored };  // those of a tutorial

    explicit ObjectSelectionService(MessagingService& messages) : _messages(messages) {}

    void Select(ISelectableObject* selectable, ObjectSelectionData& selection, Blocks blocks = Blocks::Obeyed);

private:
    MessagingService& _messages;
};

// On the map a tap selects what it hits or what that belongs to, also the same again.
class RegionObjectSelectionHandler : public engine::Hooks {
public:
    RegionObjectSelectionHandler(InputHandler& input, ObjectSelectionService& selections, KingdomData& kingdom);

private:
    engine::Subscription _taps;
};
