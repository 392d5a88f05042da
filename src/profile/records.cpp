#include "account_data.hpp"
#include "alias.hpp"
#include "engine/records/record_members.hpp"

template struct engine::RecordText<AccountData>;
template struct engine::RecordText<PlayerAlias>;
