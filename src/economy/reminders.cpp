/*
 * Adds reminders for each town whose construction is still running and for the end of a running
 * production bonus, each with the seconds left until then.
 */
#include "reminders.hpp"

#include "kingdom_data.hpp"
#include "timed_bonus.hpp"

void EconomyReminders::addTo(Reminders& reminders) {
    for (const TownData* town : _kingdom->GetTownDatas()) {
        const double seconds = _clock->SecondsUntil(town->TownBuildData.TimeTownBuildingIsFinished);
        // A finishing time less than a second away or already past gives no reminder.
        if (seconds < 1 || town->IsBuilt()) continue;
        const std::string name = _texts->Localize(town->Template->NameLocalisationKey);
        reminders.push_back(
            {Reminder::ID_TOWN_FINISHED, seconds, _texts->Localize("notification.townconstruction", name)});
    }
    if (const double seconds = _clock->SecondsUntil(_bonus->BonusExpirationDate()); seconds >= 1)
        reminders.push_back({Reminder::ID_PRODUCTION_BONUS_EXPIRED, seconds,
                             _texts->Localize("notification.productionbonus", _bonus->ValueIfBonusActive())});
}
