/*
 * Adds a single reminder for the next time the clock reaches the set hour, if at least one card,
 * monthly or bought, gets its next reward before then. It reads the saved cards directly and
 * changes nothing in them.
 */
#include "daily_bonus_reminder.hpp"

#include "daily_bonus.hpp"

using engine::TimeSpan;

void DailyBonusReminder::addTo(Reminders& reminders) {
    TimeSpan delay = _clock->Today() + TimeSpan::FromHours(_hoursOfDailyBonusClaimableNotification) - _clock->Now();
    // With the hour at 9, a call at 14:00 gives -5 hours and so 19 after the correction; a call at
    // 7:00 keeps its 2.
    if (delay <= TimeSpan()) delay = delay + TimeSpan::FromDays(1);
    // The hour is local, but cards store UTC, so the delay is added to UtcNow before comparing.
    const engine::DateTime target = _clock->UtcNow() + delay;
    const auto qualifies = [&](const DailyBonusCard& card) {
        return card && !card->Expired && !card->IsComplete() && !card->DailyBonusClaimable &&
               card->ExpiresOn >= target && card->NextRewardOn < target;
    };
    const DailyBonusData& cards = _cards->Data();
    if (std::ranges::any_of(cards.BoughtDailyBonusCards, qualifies) || qualifies(cards.MonthlyDailyBonusCard))
        reminders.push_back({Reminder::ID_DAILY_BONUS, delay.TotalSeconds(),
                             _texts->Localize("localNotification.dailyBonusClaimable.message")});
}
