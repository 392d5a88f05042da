#pragma once
#include "engine/design/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"

// What the player has seen of the account screen. Times are in UTC.
struct AccountData {
    static constexpr auto Version = "AccountData_v1";

    Observable<bool> AccountViewOpened, AccountSettingsOpened;
    Observable<engine::DateTime> LastTimeChatOpened = engine::DateTime::UtcNow();
    Observable<engine::DateTime> NewestChatMessage = engine::DateTime::UtcNow();

    bool HasUnreadChat() const { return *LastTimeChatOpened <= *NewestChatMessage; }
    DESCRIBE(AccountData, (AccountViewOpened, AccountSettingsOpened, LastTimeChatOpened, NewestChatMessage))
};
