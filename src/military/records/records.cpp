#include "collection_data.hpp"
#include "engine/records/record_members.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military_data.hpp"

template struct engine::RecordText<MilitaryCollectionData>;
template struct engine::RecordText<MilitaryData>;
template struct engine::RecordText<MilitaryDeckData>;
template struct engine::RecordText<OpponentDeckData>;
template struct engine::RecordText<SFL::ExperienceBonus::ExperienceBonusData>;
template struct engine::RecordText<SFL::Inventory::ClashInventoryData>;
