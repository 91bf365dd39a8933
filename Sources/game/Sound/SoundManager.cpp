/*
 * Keeps the two mute settings and sends them to the audio engine as global states.
 */
#include "Sources/game/Sound/SoundManager.h"

#include "Sources/game/Sound/SoundParameters.h"

namespace Ortavia::Velodash::Sound {

void SoundManager::SetSoundMuted(bool muted) {
  _isSoundMuted = muted;
  ApplyVolumeParameters();
}
void SoundManager::SetMusicMuted(bool muted) {
  _isMusicMuted = muted;
  ApplyVolumeParameters();
}

// Takes the flags as arguments instead of reading the members, so a temporary mute can pass true
// twice and leave the player's settings intact for restoring.
void SoundManager::Apply(bool isSoundMuted, bool isMusicMuted) {
  engine::Ref<SoundParameters> parameters = The::SoundParameters();
  (isSoundMuted ? parameters->SoundsStateOff : parameters->SoundsStateOn).SetForAll();
  (isMusicMuted ? parameters->MusicStateOff : parameters->MusicStateOn).SetForAll();
}

}  // namespace Ortavia::Velodash::Sound
