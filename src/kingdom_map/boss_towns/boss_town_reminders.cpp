#include "boss_town_reminders.hpp"

#include "boss_town_data.hpp"
#include "boss_town_templates.hpp"

void BossTownReminders::addTo(Reminders& reminders) {
    for (BossTownData& town : _bossTowns->Data().Data()) {
        const double seconds = _clock->SecondsUntil(town.TimeOfReset());
        if (seconds <= 0 || !town.Active) continue;
        const BossTownTemplate& texts = _templates->GetTemplateOf(town.BossTownType());
        reminders.push_back(
            {Reminder::ID_BOSS_TOWN, seconds, _texts->Localize(texts.ResetedPushNotificationLocalisationKey.Name)});
        if (seconds < _secondsBeforeBossTownReset) continue;
        const double warning = std::trunc(seconds - _secondsBeforeBossTownReset);
        reminders.push_back(
            {Reminder::ID_BOSS_TOWN, warning, _texts->Localize(texts.ResetTimePushNotificationLocalisationKey.Name)});
        engine::LogWarning("Local Notification of Boss Town reset in " + ToText(warning));
    }
}
