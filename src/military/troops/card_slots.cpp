#include "card_slots.hpp"

#include "military/services/decks.hpp"
#include "military/services/military_service.hpp"
#include "upgrade_previews.hpp"

namespace SFL::MilitaryView {

void CardSlot::Construct(MilitaryDeckViewModel& deck, MilitaryCollectionData& collection,
                         const MilitaryService& military, DragManager& drags) {
    _deckModel = &deck;
    _collection = &collection;
    _military = &military;
    _drags = &drags;
}

void CardSlot::Init(int slotIndex) {
    auto& slots = _collection->UnitSlotsData.UnitSlotDatas;
    while (std::ssize(slots) <= slotIndex) slots.emplace_back();
    _slotIndex = slotIndex;
    _slotData = &slots[slotIndex];
    _position->Addition = std::to_string(slotIndex);
    _drags->AddSlot(*this);

    const MilitaryDeckData::Row& row = _deckModel->DeckData.getCards(Row());
    if (slotIndex < std::ssize(row) && !row[slotIndex].empty()) setCard(row[slotIndex]);
    showLook();
    showSlotLevel();
    Keep(_slotData->Level().Subscribe([this] {
        showSlotLevel();
        OnLevelRaised();
    }));
}

void CardSlot::Drop(const std::string& id, MoveCard& moveCard) {
    if (isMandatory) _deckModel->AddMandatoryCard(id, _slotIndex);
    else _deckModel->AddFreeCard(id, _slotIndex);
    if (_card) _card->Leave();
    setCard(id);
    showLook();
    _card->AwaitLanding(moveCard);
    moveCard.FlyInto(*content);
}

void CardSlot::setCard(const std::string& id) {
    _card = &dropCardPrefab.Create(*content);
    _card->Init(id);
    _upgradePreview->Init(id);
}

DeckCardContext CardSlot::Row() const { return isMandatory ? DeckCardContext::Mandatory : DeckCardContext::Additional; }

int CardSlot::CountInRow(const std::string& id) const {
    return isMandatory ? _deckModel->CountUnitsOfIDInMandatoryCards(id) : _deckModel->CountUnitsOfIDInFreeCards(id);
}

bool CardSlot::TakesCardAt(glm::vec2 pixel) const {
    const engine::Rect& area = engine::Rect::In(Owner());
    return !CardMoveBlocked && area.Contains(area.FromPixels(pixel));
}

void CardSlot::showLook() {
    if (slotUnlockedView) (*slotUnlockedView)->SetActive(_unlocked);
    if (slotLockedView) (*slotLockedView)->SetActive(!_unlocked);
    if (slotEmptyView) (*slotEmptyView)->SetActive(_unlocked && !_card);
    for (const engine::Ref<engine::Node>& view : slotFilledView) view->SetActive(bool(_card));
}

void CardSlot::showSlotLevel() {
    const int level = _slotData->Level();
    if (level < 0 || level >= std::ssize(_slotLevelDisplays)) {
        engine::LogError("There is no level view for this slot");
        return;
    }
    for (int index = 0; index < std::ssize(_slotLevelDisplays); ++index)
        _slotLevelDisplays[index]->SetActive(index == level);
    const int bonus = _military->GetSlotLevelBonus(_slotIndex);
    _levelAdditionDisplay->SetParameters(bonus);
    _levelAdditionDisplay->Owner().SetActive(bonus > 0);
}

void MilitaryDeckView::OnStart() {
    for (int index = 0; index < std::ssize(_mandatorySlots); ++index) _mandatorySlots[index]->Init(index);
}

void SlotAnimation::Construct(DragManager& drags) {
    Keep(drags.OnDragChanged.Subscribe([this, &drags] {
        anim->Set("IsOffered", drags.IsCardDragged() && !cardSlot->CardMoveBlocked);
        anim->Set("isHeld", drags.GetCurrentSlot() == cardSlot.Get());
        anim->Set("IsDropValid", drags.IsDropValid());
    }));
}

void MakeSlotBlockable::OnStart() {
    const auto apply = [this] { _mySlot->CardMoveBlocked = _blockables->IsBlockableIDBlocked(MyBlockableID()); };
    Keep(_blockables->Watch(MyBlockableID(), apply));
}

}
