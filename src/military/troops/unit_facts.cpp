#include "unit_facts.hpp"

#include "foundation/currency_formatting.hpp"
#include "military/services/military_service.hpp"

namespace SFL::MilitaryView {

void UnitTypeIconDisplay::Show(const std::string& trait) {
    _icon->Sprite = {"icons/" + trait};
    if (_text) (*_text)->Show({"troops.trait." + trait});
}

void UnitTypeDisplay::Init(const std::string& id) {
    const UnitCreationData values = _military->GetUnitCreationDataByID(id);
    const bool isRanged = _military->GetUnitDataByID(id)->UnitAttackType == Clashes::UnitData::AttackType::Ranged;
    add(values.MovementType == MovementType::Air ? "move_air" : "move_ground");
    if (std::ranges::count(values.AttackTypes, MovementType::Air) > 0) add("target_air");
    if (std::ranges::count(values.AttackTypes, MovementType::Ground) > 0) add("target_ground");
    add(isRanged ? "attack_ranged" : "attack_melee");
}

void UnitTypeDisplay::SetIconStatus(bool isActive) {
    for (UnitTypeIconDisplay* icon : Owner().GetAll<UnitTypeIconDisplay>()) icon->SetIconStatus(isActive);
}

void UnitSummary::Init(const std::string& id) {
    _id = id;
    _name->Show({_military->GetUnitDataByID(id)->UnitNameTextLocalizationKey});
    _types->Init(id);
    const MilitaryCardData& card = *_military->GetCardDataByID(id);
    Keep(card.Level.Subscribe({this, &UnitSummary::refresh}));
    Keep(card.Unlocked.Subscribe({this, &UnitSummary::refresh}));
    refresh();
}

void UnitSummary::refresh() {
    const UnitCreationData values = _military->GetUnitCreationDataByID(_id);
    _hitPoints->SetText(AmountText(values.MaxHitpoints));
    _damage->SetText(AmountText(values.UnitDamage));
    _types->SetIconStatus(_military->IsCardUnlocked(_id));
}

}
