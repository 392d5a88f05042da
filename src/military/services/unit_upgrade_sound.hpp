#pragma once
#include "foundation/messaging_service.hpp"
#include "shell/sound_service.hpp"

// Plays a sound whenever a card gets a new level.
class UnitUpgradeSound : public engine::Hooks {
public:
    UnitUpgradeSound(MessagingService& messages, ISoundService& sounds, const SoundDatabase& clips)
        : _upgrades(messages.Subscribe(MilitaryEvents::UNIT_UPGRADED,
                                       [&] { sounds.PlayInstancedSound(clips.UnitUpgrade); })) {}

private:
    engine::Subscription _upgrades;
};
