#pragma once
#include "economy/selectable_id.hpp"
#include "engine/core/container.hpp"

class InputHandler;
class KingdomData;
class MessagingService;
struct ObjectSelectionData;
namespace engine {
class Node;
}

// Something in the world that the player can select. It must be a component of the node with the collider.
class ISelectableObject {
public:
    virtual ~ISelectableObject() = default;

    virtual std::string GetSelectableID() const = 0;
    virtual void OnSelection() = 0;  // called after the event was raised

    virtual bool IsSelectable() const { return true; }
    virtual bool IsDeselectable() const { return true; }  // if false, the selection can only change to another object
};

// Selects an object of a town or of the map, and announces it.
class ObjectSelectionService {
public:
    enum class Blocks { Obeyed, Ignored };  // whether objects that a tutorial blocks can be selected

    explicit ObjectSelectionService(MessagingService& messages) : _messages(messages) {}

    void Select(ISelectableObject* selectable, ObjectSelectionData& selection, Blocks blocks = Blocks::Obeyed);

private:
    MessagingService& _messages;
};

// On the map, a tap selects the object that it hits or the one above it, even if that is selected already.
class RegionObjectSelectionHandler : public engine::Hooks {
public:
    RegionObjectSelectionHandler(InputHandler& input, ObjectSelectionService& selections, KingdomData& kingdom);

private:
    engine::Subscription _taps;
};
