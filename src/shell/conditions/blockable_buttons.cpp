#include "blockable_buttons.hpp"

void BlockableButton::Construct(BlockableService& blockables) {
    _blockables = &blockables;
    if (_blockableID) SetBlockableID(*_blockableID);
}

void BlockableButton::SetBlockableID(BlockableID id) {
    _blockableID = std::move(id);
    _blocking = _blockables->Watch(*_blockableID, {this, &BlockableButton::onBlockChanged});
}

void BlockableButton::onBlockChanged() { _button->SetBlocked(_blockables->IsBlockableIDBlocked(*_blockableID)); }

bool BlockAndUnlockableButton::Active() const {
    return !_unlockConditionType || _unlocks->IsUnlocked(*_unlockConditionType);
}

void BlockAndUnlockableButton::OnStart() {
    _hasStarted = true;
    if (!_unlockConditionType) return checkActiveState();
    Keep(_unlocks->Watch(*_unlockConditionType, {this, &BlockAndUnlockableButton::checkActiveState}));
}

void BlockAndUnlockableButton::checkActiveState() {
    if (_hasStarted) _button->SetInteractable(Active());
}
