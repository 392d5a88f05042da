#pragma once
#include "blockables.hpp"
#include "engine/ui/button.hpp"
#include "unlocks.hpp"

// Makes the button of its node grey while a tutorial blocks it.
class BlockableButton : public engine::Component {
public:
    void Construct(BlockableService& blockables);
    void SetBlockableID(BlockableID id);  // for a button whose purpose is known only at run time

protected:
    engine::Ref<engine::Button> _button;

private:
    void onBlockChanged();

    BlockableService* _blockables = nullptr;
    std::optional<BlockableID> _blockableID;
    engine::Subscription _blocking;
    DESCRIBE(BlockableButton, (_button, _blockableID))
};

// A blockable button that is also grey until the player has unlocked its feature.
class BlockAndUnlockableButton : public BlockableButton {
public:
    void Construct(UnlockConditionsTemplateRepository& unlocks) { _unlocks = &unlocks; }
    virtual bool Active() const;  // whether the feature is unlocked

protected:
    void OnStart() override;
    virtual void checkActiveState();

private:
    UnlockConditionsTemplateRepository* _unlocks = nullptr;
    std::optional<UnlockConditionType> _unlockConditionType;
    bool _hasStarted = false;
    DESCRIBE(BlockAndUnlockableButton, (_unlockConditionType), BlockableButton)
};
