#pragma once
#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"

// Which parts of the account screen the player has seen, and when. Times are those of the game clock, in UTC.
struct AccountData {
    static constexpr auto Version = "AccountData_v1";

    Observable<bool> AccountViewOpened, AccountSettingsOpened;
    Observable<engine::DateTime> LastTimeChatOpened, NewestChatMessage;

    bool HasUnreadChat() const {
        const bool wasOpened = *LastTimeChatOpened != engine::DateTime();
        return !wasOpened || *LastTimeChatOpened < *NewestChatMessage;
    }
    DESCRIBE(AccountData, (AccountViewOpened, AccountSettingsOpened, LastTimeChatOpened, NewestChatMessage))
};
