#include "upgrade_previews.hpp"

#include <glm/geometric.hpp>

#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "military/services/upgrade_manager.hpp"
#include "upgrade_popup.hpp"

namespace SFL::MilitaryView {

void UpgradePreview::Construct(const MilitaryService& military, UpgradeManager& upgrades, const MilitaryData& profile) {
    _military = &military;
    _upgrades = &upgrades;
    const engine::Callback<> onChange{this, &UpgradePreview::refresh};
    Keep(upgrades.OnLevelUp.Subscribe(onChange));
    Keep(upgrades.OnUnlock.Subscribe(onChange));
    Keep(profile.BattleExperience.Subscribe(onChange));
}

void UpgradePreview::Init(const std::string& id) {
    _id = id;
    refresh();
}

void UpgradePreview::refresh() {
    _upgradePreview->SetActive(_military->IsKnown(_id) && _upgrades->CanLevelUp(_id) && _upgrades->UpgradeAllowed(_id));
}

void UpgradeTap::Construct(const MilitaryService& military, BlockableService& blockables, PopupHandler& popups) {
    _military = &military;
    _blockables = &blockables;
    _popups = &popups;
}

bool UpgradeTap::isKnown() const { return _military->IsKnown(_id); }

void UpgradeTap::OnPointerDown(const engine::Pointer&) { _pressedAt = Owner().GetWorld().Clock().Now; }

void UpgradeTap::OnPointerClick(const engine::Pointer& pointer) {
    if (Owner().GetWorld().Clock().Now - _pressedAt > _clickReleaseTime) return;
    if (glm::distance(pointer.Start, pointer.Position) >= _scrollThreshold) return;
    if (!isKnown() || _blockables->IsBlockableIDBlocked(UnitDetailsID(_id))) return;
    _popups->Create(_popup, UpgradePopupViewModel::ConstructionData{_id}).StartInAnimation();
}

void UpgradeCard::Init(const std::string& id) {
    UpgradeTap::Init(id);
    if (!_upgradePreview) return;
    _levelUps = _upgrades->OnLevelUp.Subscribe({this, &UpgradeCard::refresh});
    refresh();
}

void UpgradeCard::refresh() {
    (*_upgradePreview)->SetActive(isKnown() && _upgrades->CanLevelUp(_id) && _upgrades->UpgradeAllowed(_id));
}

void TroopScrollViewItemUpgrade::Init(const std::string& id) {
    UpgradeTap::Init(id);
    _preview->Init(id);
}

}
