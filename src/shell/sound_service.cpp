/*
 * Switches sound or music by setting the opposite of what the implementation reports.
 */
#include "sound_service.hpp"

void ISoundService::ToggleSound() { SetSound(!Sound()); }
void ISoundService::ToggleMusic() { SetMusic(!Music()); }
