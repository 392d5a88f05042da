#include "daily_bonus.hpp"
#include "engine/records/record_members.hpp"
#include "inventory.hpp"
#include "membership.hpp"
#include "rewards.hpp"
#include "shop.hpp"
#include "unlocked_data.hpp"

template struct engine::RecordText<DailyBonusData>;
template struct engine::RecordText<InventoryData>;
template struct engine::RecordText<ManagerUseDatas>;
template struct engine::RecordText<OwedRewards>;
template struct engine::RecordText<PremiumTime>;
template struct engine::RecordText<PurchasesData>;
template struct engine::RecordText<UnlockedData>;
template struct engine::RecordText<VIP>;
