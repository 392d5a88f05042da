#pragma once
#include "foundation/messaging_service.hpp"
#include "shell/sound_service.hpp"

// Plays the fanfare of a card's new level, wherever it was bought.
class UnitUpgradeSound : public engine::Hooks {
public:
    UnitUpgradeSound(MessagingService& messages, ISoundService& sounds, const SoundDatabase& clips)
        : _upgrades(messages.Subscribe(MilitaryEvents::UNIT_UPGRADED,
                                       [&] { sounds.PlayInstancedSound(clips.UnitUpgrade); })) {}

private:
    engine::Subscription _upgrades;
};
