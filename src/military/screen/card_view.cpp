#include "card_view.hpp"

#include "economy/kingdom_data.hpp"
#include "foundation/config/unit_sections.hpp"
#include "military/services/military_service.hpp"

void MilitaryCardView::Construct(MilitaryService& military, const ConfigService& config, const KingdomData& kingdom) {
    _military = &military;
    _config = &config;
    _kingdom = &kingdom;
}

void MilitaryCardView::InitCard(const std::string& id) {
    _id = id;
    _changes.clear();
    _image->Sprite = _military->GetCardImageByID(id);
    if (_unitAnimator) {
        (*_unitAnimator)->Clip = _military->GetAnimatorOverrideControllerByID(id);
        (*_unitAnimator)->Play();
    }
    _card = _military->IsKnown(id) ? _military->GetCardDataByID(id) : nullptr;
    showLevelAndMana();
    showLockStatus();
    if (!_card) return;

    const auto frame = _frames.find(_config->GetUnitLevelData(id)._quality);
    if (_frame && frame != _frames.end()) (*_frame)->Sprite = frame->second;
    if (_unlockLevelText) (*_unlockLevelText)->SetParameters(_military->GetUnlockLevelByID(id));
    _changes.push_back(_card->Level.Subscribe({this, &MilitaryCardView::showLevelAndMana}));
    _changes.push_back(_card->Unlocked.Subscribe({this, &MilitaryCardView::showLockStatus}));
    _changes.push_back(_kingdom->Level.Subscribe({this, &MilitaryCardView::showLockStatus}));
}

void MilitaryCardView::showLevelAndMana() {
    if (_levelText) (*_levelText)->SetParameters(_card ? *_card->Level + 1 : 0);
    if (_manaText) (*_manaText)->SetText(_card ? std::to_string(_military->GetManaCostByID(_id)) : "?");
}

void MilitaryCardView::showLockStatus() {
    const bool isUnlocked = _card && *_card->Unlocked;
    const bool isUnlockable = _card && !isUnlocked && _military->IsCardUnlockable(_id);
    _image->IsGrey = !isUnlocked && !isUnlockable;
    for (const engine::Ref<engine::Node>& node : _cardUnlockedObjects) node->SetActive(isUnlocked);
    if (_cardUnlockablePanel) (*_cardUnlockablePanel)->SetActive(isUnlockable);
    if (_cardLockedPanel) (*_cardLockedPanel)->SetActive(_card && !isUnlocked && !isUnlockable);
}
